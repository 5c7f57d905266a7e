/**
 * Box2D with the interface of version 2.0. The physics module is box2d.wasm, or box2d.asm.js on hosts without
 * WebAssembly. Bodies and shapes are in its memory. Their fields here read and write that memory directly, so nothing
 * is copied after a step.
 * Call `startBox2D` once before you create worlds.
 */

type Call =
  | 'buffer'
  | 'contactsOf'
  | 'createBody'
  | 'createJoint'
  | 'createShape'
  | 'createWorld'
  | 'destroyBody'
  | 'destroyJoint'
  | 'destroyShape'
  | 'destroyWorld'
  | 'massOf'
  | 'raycast'
  | 'resultWords'
  | 'setBaumgarte'
  | 'setGravity'
  | 'setListening'
  | 'setMass'
  | 'setMassFromShapes'
  | 'setTransform'
  | 'step'
  | 'testPoint';
export type Exports = Readonly<Record<Call, (...values: number[]) => number>> & {
  readonly memory: { readonly buffer: ArrayBuffer };
  _initialize?(): void;
};
/** The function that box2d.asm.js defines. It returns the same functions as the WebAssembly module. */
export type SecondBuild = (imports: object) => Exports;

/** The physics module's memory, as 64-bit floats, 32-bit integers and 16-bit integers. */
interface Heap {
  f: Float64Array;
  i: Int32Array;
  s: Int16Array;
}
const view = (b: ArrayBuffer): Heap => ({ f: new Float64Array(b), i: new Int32Array(b), s: new Int16Array(b) });
const heap = view(new ArrayBuffer(0));
const updateHeap = () => {
  Object.assign(heap, view(module.memory.buffer));
};

let module: Exports;
/** The world that last called the physics module. Its listener gets the contact events. */
let active: b2World;

const imports = {
  env: {
    replay: (address: number, count: number) => active.replay(address >> 3, count),
    emscripten_notify_memory_growth: () => updateHeap(),
  },
  wasi_snapshot_preview1: {
    proc_exit: (code: number) => {
      throw new Error(`physics module stopped: ${code}`);
    },
  },
};

/** Starts the physics module. `source` is the compiled box2d.wasm, or the function that box2d.asm.js defines. */
export async function startBox2D(source: WebAssembly.Module | SecondBuild): Promise<void> {
  module =
    typeof source === 'function'
      ? source(imports)
      : ((await WebAssembly.instantiate(source, imports)).exports as unknown as Exports);
  module._initialize?.();
  updateHeap();
  module.setBaumgarte(b2Settings.b2_contactBaumgarte);
}

export class b2Vec2 {
  constructor(
    public x = 0,
    public y = 0,
  ) {}
  SetZero(): void {
    this.x = 0;
    this.y = 0;
  }
  Set(x = 0, y = 0): void {
    this.x = x;
    this.y = y;
  }
  SetV(v: b2Vec2): void {
    this.x = v.x;
    this.y = v.y;
  }
  Copy(): b2Vec2 {
    return new b2Vec2(this.x, this.y);
  }
  Add(v: b2Vec2): void {
    this.x += v.x;
    this.y += v.y;
  }
  Multiply(a: number): void {
    this.x *= a;
    this.y *= a;
  }
  Length(): number {
    return Math.sqrt(this.x * this.x + this.y * this.y);
  }
  /** Scales the vector to length 1 and returns its previous length. A zero vector isn't changed. */
  Normalize(): number {
    const length = this.Length();
    if (length < Number.MIN_VALUE) return 0;
    this.x /= length;
    this.y /= length;
    return length;
  }
}

export const b2Dot = (a: b2Vec2, b: b2Vec2): number => a.x * b.x + a.y * b.y;
export class b2Settings {
  static readonly b2_maxPolygonVertices = 8;
  private static baumgarte = 0.3;
  /** The fraction of an overlap that each iteration of a step removes. */
  static get b2_contactBaumgarte(): number {
    return this.baumgarte;
  }
  static set b2_contactBaumgarte(value: number) {
    this.baumgarte = value;
    module?.setBaumgarte(value);
  }
}

export class b2AABB {
  lowerBound = new b2Vec2();
  upperBound = new b2Vec2();
}
export class b2Segment {
  constructor(
    public p1 = new b2Vec2(),
    public p2 = new b2Vec2(),
  ) {}
}
export class b2Mat22 {
  constructor(
    public col1 = new b2Vec2(1, 0),
    public col2 = new b2Vec2(0, 1),
  ) {}
}
export class b2XForm {
  constructor(
    public position = new b2Vec2(),
    public R = new b2Mat22(),
  ) {}
}
export class b2MassData {
  mass = 0;
  center = new b2Vec2();
  I = 0;
}

export class b2BodyDef {
  massData = new b2MassData();
  userData: unknown = null;
  position = new b2Vec2();
  angle = 0;
  linearDamping = 0;
  angularDamping = 0;
  allowSleep = true;
  isSleeping = false;
  fixedRotation = false;
  isBullet = false;
}

export class b2FilterData {
  categoryBits = 1;
  maskBits = 0xffff;
  groupIndex = 0;
}

export class b2ShapeDef {
  userData: unknown = null;
  friction = 0.2;
  restitution = 0;
  density = 0;
  isSensor = false;
  filter = new b2FilterData();
}
export class b2CircleDef extends b2ShapeDef {
  radius = 1;
  localPosition = new b2Vec2();
}
export class b2PolygonDef extends b2ShapeDef {
  vertexCount = 0;
  vertices: b2Vec2[] = Array.from({ length: b2Settings.b2_maxPolygonVertices }, () => new b2Vec2());
  SetAsBox(hx: number, hy: number): void {
    this.SetAsOrientedBox(hx, hy);
  }
  SetAsOrientedBox(hx: number, hy: number, center: b2Vec2 | null = null, angle = 0): void {
    const s = Math.sin(angle);
    const c = Math.cos(angle);
    const { x, y } = center ?? { x: 0, y: 0 };
    this.vertexCount = 4;
    [
      [-hx, -hy],
      [hx, -hy],
      [hx, hy],
      [-hx, hy],
    ].forEach(([a, b], i) => {
      this.vertices[i] = new b2Vec2(x + c * a! - s * b!, y + s * a! + c * b!);
    });
  }
}

export class b2JointDef {
  userData: unknown = null;
  body1!: b2Body;
  body2!: b2Body;
  collideConnected = false;
}
export class b2RevoluteJointDef extends b2JointDef {
  localAnchor1 = new b2Vec2();
  localAnchor2 = new b2Vec2();
  referenceAngle = 0;
  enableLimit = false;
  lowerAngle = 0;
  upperAngle = 0;
  /** Joins the bodies at a point in world coordinates. The joint's angle is 0 in their current position. */
  Initialize(body1: b2Body, body2: b2Body, anchor: b2Vec2): void {
    this.body1 = body1;
    this.body2 = body2;
    this.localAnchor1 = body1.GetLocalPoint(anchor);
    this.localAnchor2 = body2.GetLocalPoint(anchor);
    this.referenceAngle = body2.GetAngle() - body1.GetAngle();
  }
}

/**
 * Where the fields of Box2D's b2Body are in its memory, in units of 64 bits, and where they end. native/glue.cpp checks
 * these offsets.
 */
const BODY = {
  position: 2,
  sin: 4,
  cos: 5,
  center: 10,
  angle: 13,
  velocity: 15,
  spin: 17,
  force: 18,
  torque: 20,
  mass: 25,
  invMass: 26,
  I: 27,
  invI: 28,
  sleepTime: 32,
  linearDamping: 33,
  angularDamping: 34,
  end: 35,
} as const;

/** A b2Vec2 whose x and y are in the memory of a body, so that it always has the body's current values. */
const BodyVector = function (this: Place, body: b2Body, field: number) {
  this.body = body;
  this.field = field;
} as unknown as new (
  body: b2Body,
  field: number,
) => b2Vec2;
interface Place {
  body: b2Body;
  field: number;
}
const coordinate = (n: number): PropertyDescriptor => ({
  get(this: Place) {
    return this.body.heap.f[this.body.at + this.field + n];
  },
  set(this: Place, value: number) {
    this.body.heap.f[this.body.at + this.field + n] = value;
  },
});
BodyVector.prototype = Object.create(b2Vec2.prototype, { x: coordinate(0), y: coordinate(1) });

class BodyXForm {
  readonly position: b2Vec2;
  constructor(readonly body: b2Body) {
    this.position = new BodyVector(body, BODY.position);
  }
  get R(): b2Mat22 {
    const s = this.body.num(BODY.sin);
    const c = this.body.num(BODY.cos);
    return new b2Mat22(new b2Vec2(c, s), new b2Vec2(-s, c));
  }
}

export interface b2ContactEdge {
  readonly other: b2Body;
  readonly contact: b2Contact;
  readonly next: b2ContactEdge | null;
}
export interface b2Contact {
  readonly m_shape1: b2Shape;
  readonly m_shape2: b2Shape;
  /** False if one of the shapes was a sensor when they met. */
  readonly solid: boolean;
  /** The number of points at which the shapes touch. */
  readonly points: number;
}
export class b2JointEdge {
  prev: b2JointEdge | null = null;
  next: b2JointEdge | null = null;
  constructor(
    readonly joint: b2Joint,
    readonly other: b2Body,
  ) {}
}

export class b2Body {
  static readonly e_frozenFlag = 256;
  static readonly e_sleepFlag = 2;

  m_userData: unknown;
  m_shapeList: b2Shape | null = null;
  m_jointList: b2JointEdge | null = null;
  m_prev: b2Body | null = null;
  m_next: b2Body | null = null;
  readonly m_xf: b2XForm = new BodyXForm(this);
  /** @internal The body's address in the physics module's memory; 0 once the body has been destroyed. */
  address = 0;
  /** @internal The index of the body's first field in `heap.f`. */
  at = 0;
  /** A copy of the body's fields, made when it was destroyed; null until then. */
  private last: Heap | null = null;
  /** @internal The memory that contains the body's fields. */
  get heap(): Heap {
    return this.last ?? heap;
  }
  private readonly velocity: b2Vec2 = new BodyVector(this, BODY.velocity);
  private readonly center: b2Vec2 = new BodyVector(this, BODY.center);

  /** @internal Use `b2World.CreateBody`. */
  constructor(
    readonly m_world: b2World,
    readonly id: number,
    d: b2BodyDef,
  ) {
    const m = d.massData;
    this.m_userData = d.userData;
    this.address = m_world
      .use()
      .createBody(
        m_world.address,
        id,
        d.position.x,
        d.position.y,
        d.angle,
        +d.allowSleep,
        +d.isSleeping,
        +d.isBullet,
        +d.fixedRotation,
        d.linearDamping,
        d.angularDamping,
        m.mass,
        m.center.x,
        m.center.y,
        m.I,
      );
    this.at = this.address >> 3;
  }
  /** @internal Returns the value of a field, which is one of `BODY`. */
  num(field: number): number {
    return this.heap.f[this.at + field]!;
  }
  private put(field: number, value: number): void {
    this.heap.f[this.at + field] = value;
  }
  /** The physics module. Null while the body can't be changed: during a step, and once it has been destroyed. */
  private get module(): Exports | null {
    return this.address && !this.m_world.m_lock ? this.m_world.use() : null;
  }

  GetPosition(): b2Vec2 {
    return this.m_xf.position;
  }
  GetAngle(): number {
    return this.num(BODY.angle);
  }
  /** Moves the body. Returns false if it is frozen or leaves the world. */
  SetXForm(position: b2Vec2, angle: number): boolean {
    const isInside = !!this.module?.setTransform(this.address, position.x, position.y, angle);
    this.m_world.rethrow();
    return isInside;
  }
  GetWorldCenter(): b2Vec2 {
    return this.center;
  }

  get m_linearVelocity(): b2Vec2 {
    return this.velocity;
  }
  set m_linearVelocity(v: b2Vec2) {
    this.velocity.SetV(v);
  }
  get m_angularVelocity(): number {
    return this.num(BODY.spin);
  }
  set m_angularVelocity(v: number) {
    this.put(BODY.spin, v);
  }
  get m_linearDamping(): number {
    return this.num(BODY.linearDamping);
  }
  set m_linearDamping(v: number) {
    this.put(BODY.linearDamping, v);
  }
  get m_angularDamping(): number {
    return this.num(BODY.angularDamping);
  }
  set m_angularDamping(v: number) {
    this.put(BODY.angularDamping, v);
  }
  GetLinearVelocity(): b2Vec2 {
    return this.velocity;
  }
  SetLinearVelocity(v: b2Vec2): void {
    this.velocity.SetV(v);
  }
  SetAngularVelocity(v: number): void {
    this.put(BODY.spin, v);
  }

  /** Changes the velocity at once, like a hit at this point, which is in world coordinates. Wakes the body. */
  ApplyImpulse(impulse: b2Vec2, point: b2Vec2): void {
    if (this.IsSleeping()) this.WakeUp();
    const { f } = this.heap;
    const at = this.at;
    const m = f[at + BODY.invMass]!;
    f[at + BODY.velocity]! += m * impulse.x;
    f[at + BODY.velocity + 1]! += m * impulse.y;
    f[at + BODY.spin]! +=
      f[at + BODY.invI]! *
      ((point.x - f[at + BODY.center]!) * impulse.y - (point.y - f[at + BODY.center + 1]!) * impulse.x);
  }

  get m_mass(): number {
    return this.num(BODY.mass);
  }
  GetMass(): number {
    return this.num(BODY.mass);
  }
  GetInertia(): number {
    return this.num(BODY.I);
  }
  /** Mass 0 makes the body static. It then keeps its velocity, but doesn't move. */
  SetMass(m: b2MassData): void {
    this.module?.setMass(this.address, m.mass, m.center.x, m.center.y, m.I);
    this.m_world.rethrow();
  }
  SetMassFromShapes(): void {
    this.module?.setMassFromShapes(this.address);
    this.m_world.rethrow();
  }
  IsStatic(): boolean {
    return this.num(BODY.invMass) === 0;
  }

  // In Box2D 2.4, the bit of `e_sleepFlag` is set for awake bodies, in 2.0 for sleeping bodies. So it is inverted here.
  get m_flags(): number {
    return this.heap.s[4 * this.at + 2]! ^ b2Body.e_sleepFlag;
  }
  set m_flags(v: number) {
    this.heap.s[4 * this.at + 2] = v ^ b2Body.e_sleepFlag;
  }
  IsFrozen(): boolean {
    return (this.m_flags & b2Body.e_frozenFlag) !== 0;
  }
  IsSleeping(): boolean {
    return (this.m_flags & b2Body.e_sleepFlag) !== 0;
  }
  WakeUp(): void {
    this.m_flags &= ~b2Body.e_sleepFlag;
    this.put(BODY.sleepTime, 0);
  }
  PutToSleep(): void {
    this.m_flags |= b2Body.e_sleepFlag;
    this.put(BODY.sleepTime, 0);
    this.velocity.SetZero();
    this.put(BODY.spin, 0);
    this.put(BODY.force, 0);
    this.put(BODY.force + 1, 0);
    this.put(BODY.torque, 0);
  }

  /** Adds a shape. It only counts towards the body's mass after the next `SetMassFromShapes`. */
  CreateShape(d: b2ShapeDef): b2Shape {
    return new b2Shape(this, d, this.m_world.change(this));
  }
  DestroyShape(shape: b2Shape): void {
    const m = this.module;
    let s = this.m_shapeList;
    if (!m || shape.m_body !== this || !shape.address) return;
    if (s === shape) this.m_shapeList = shape.m_next;
    else {
      while (s && s.m_next !== shape) s = s.m_next;
      if (s) s.m_next = shape.m_next;
    }
    const { address } = shape;
    shape.end();
    m.destroyShape(address);
    this.m_world.shapes.remove(shape.id);
    this.m_world.rethrow();
  }
  GetShapeList(): b2Shape | null {
    return this.m_shapeList;
  }
  /**
   * The current contacts of the body: pairs of shapes whose bounding boxes overlap and whose filters allow a
   * collision.
   */
  get m_contactList(): b2ContactEdge | null {
    let next: b2ContactEdge | null = null;
    if (!this.address) return next;
    const w = this.m_world;
    const count: number = module.contactsOf(this.address);
    const from = module.resultWords() >> 2;
    const { i } = heap;
    for (let n = from + 5 * count - 5; n >= from; n -= 5) {
      next = {
        other: w.bodies.at[i[n]!]!,
        contact: {
          m_shape1: w.shapes.at[i[n + 1]!]!,
          m_shape2: w.shapes.at[i[n + 2]!]!,
          points: i[n + 3]!,
          solid: i[n + 4] === 1,
        },
        next,
      };
    }
    return next;
  }
  /**
   * Fills `into` with the other bodies of the contact list and returns their number. Box2D 2.0 doesn't have this
   * function, which is faster than the list because it creates no objects.
   */
  GetTouching(into: b2Body[]): number {
    into.length = 0;
    if (!this.address) return 0;
    const { bodies } = this.m_world;
    const count = module.contactsOf(this.address);
    const from = module.resultWords() >> 2;
    for (let n = 0; n < count; n++) into.push(bodies.at[heap.i[from + 5 * n]!]!);
    return count;
  }
  /** Returns true if a joint prevents the two bodies from colliding. */
  IsConnected(other: b2Body): boolean {
    for (let e = this.m_jointList; e; e = e.next) if (e.other === other) return !e.joint.m_collideConnected;
    return false;
  }

  /** Converts a point from world coordinates to those of the body. */
  GetLocalPoint(p: b2Vec2): b2Vec2 {
    const s = this.num(BODY.sin);
    const c = this.num(BODY.cos);
    const x = p.x - this.m_xf.position.x;
    const y = p.y - this.m_xf.position.y;
    return new b2Vec2(c * x + s * y, c * y - s * x);
  }
  GetNext(): b2Body | null {
    return this.m_next;
  }
  GetWorld(): b2World {
    return this.m_world;
  }

  /** @internal Called when the body is destroyed. It keeps its last position and velocity, but never moves again. */
  end(): void {
    this.last = view(heap.f.slice(this.at, this.at + BODY.end).buffer);
    this.at = this.address = 0;
  }
}

/**
 * Where the fields of Box2D's b2Fixture are in its memory, and where they end. `category`, `mask`, `group` and `sensor`
 * are in units of 16 bits, all others in units of 64 bits.
 */
const SHAPE = {
  density: 0,
  category: 28,
  mask: 29,
  group: 30,
  sensor: 34,
  end: 9,
} as const;

/** The filter of a shape. Changes only affect pairs of shapes that meet later. */
class ShapeFilter extends b2FilterData {
  constructor(shape: b2Shape) {
    super();
    const field = (n: number, bits: number): PropertyDescriptor => ({
      get: () => shape.heap.s[4 * shape.at + n]! & bits,
      set: (v: number) => {
        shape.heap.s[4 * shape.at + n] = v;
      },
      enumerable: true,
    });
    Object.defineProperties(this, {
      categoryBits: field(SHAPE.category, 0xffff),
      maskBits: field(SHAPE.mask, 0xffff),
      groupIndex: field(SHAPE.group, -1),
    });
  }
}

export class b2Shape {
  m_next: b2Shape | null;
  m_userData: unknown;
  /** @internal */
  readonly id: number;
  private filter: ShapeFilter | null = null;
  /** @internal The shape's address in the physics module's memory; 0 once the shape has been destroyed. */
  address: number;
  /** @internal The index of the shape's first field in `heap.f`. */
  at: number;
  /** A copy of the shape's fields, made when it was destroyed; null until then. */
  private last: Heap | null = null;
  /** @internal The memory that contains the shape's fields. */
  get heap(): Heap {
    return this.last ?? heap;
  }

  /** @internal Use `b2Body.CreateShape`. */
  constructor(
    readonly m_body: b2Body,
    d: b2ShapeDef,
    m: Exports,
  ) {
    const w = m_body.m_world;
    const { friction, restitution, density, isSensor, filter } = d;
    let corners = 0;
    let x = 0;
    let y = 0;
    let radius = 0;
    if (d instanceof b2CircleDef)
      ({
        localPosition: { x, y },
        radius,
      } = d);
    else if (d instanceof b2PolygonDef) {
      corners = d.vertexCount;
      if (corners < 3 || corners > 8) throw new RangeError(`a polygon has 3 to 8 corners, not ${corners}`);
      const to = m.buffer() >> 3;
      for (let n = 0; n < corners; n++) {
        heap.f[to + 2 * n] = d.vertices[n]!.x;
        heap.f[to + 2 * n + 1] = d.vertices[n]!.y;
      }
    }
    this.id = w.shapes.newId();
    w.shapes.at[this.id] = this;
    this.m_userData = d.userData;
    this.m_next = m_body.m_shapeList;
    m_body.m_shapeList = this;
    this.address = m.createShape(
      m_body.address,
      this.id,
      corners,
      x,
      y,
      radius,
      density,
      friction,
      restitution,
      filter.categoryBits,
      filter.maskBits,
      filter.groupIndex,
      +isSensor,
    );
    this.at = this.address >> 3;
  }
  GetBody(): b2Body {
    return this.m_body;
  }
  GetNext(): b2Shape | null {
    return this.m_next;
  }
  /** A sensor reports its contacts but doesn't collide. Changes only affect pairs of shapes that meet later. */
  get m_isSensor(): boolean {
    return this.heap.s[4 * this.at + SHAPE.sensor] !== 0;
  }
  set m_isSensor(on: boolean) {
    this.heap.s[4 * this.at + SHAPE.sensor] = +on;
  }
  IsSensor(): boolean {
    return this.m_isSensor;
  }
  get m_filter(): b2FilterData {
    this.filter ??= new ShapeFilter(this);
    return this.filter;
  }
  set m_filter(f: b2FilterData) {
    const to = this.m_filter;
    to.categoryBits = f.categoryBits;
    to.maskBits = f.maskBits;
    to.groupIndex = f.groupIndex;
  }
  get m_density(): number {
    return this.heap.f[this.at + SHAPE.density]!;
  }
  set m_density(v: number) {
    this.heap.f[this.at + SHAPE.density] = v;
  }
  /** Returns true if the shape contains the point when its body is at `xf`. */
  TestPoint(xf: b2XForm, p: b2Vec2): boolean {
    if (!this.address) return false;
    if (xf instanceof BodyXForm) {
      const b: b2Body = xf.body;
      return (
        module.testPoint(
          this.address,
          b.num(BODY.position),
          b.num(BODY.position + 1),
          b.num(BODY.sin),
          b.num(BODY.cos),
          p.x,
          p.y,
        ) !== 0
      );
    }
    return module.testPoint(this.address, xf.position.x, xf.position.y, xf.R.col1.y, xf.R.col1.x, p.x, p.y) !== 0;
  }
  /** Calculates mass, centre and moment of inertia about the body's origin, from the shape's density. */
  ComputeMass(m: b2MassData): void {
    if (!this.address) return;
    const at = module.massOf(this.address) >> 3;
    const { f } = heap;
    m.mass = f[at]!;
    m.center.Set(f[at + 1], f[at + 2]);
    m.I = f[at + 3]!;
  }
  /** @internal Called when the shape is destroyed. Its fields keep their last values. */
  end(): void {
    this.last = view(heap.f.slice(this.at, this.at + SHAPE.end).buffer);
    this.at = this.address = 0;
  }
}

/**
 * A revolute joint, which is the only kind. It connects a point of one body with a point of the other, and can limit
 * the angle between them.
 */
export class b2Joint {
  readonly m_body1: b2Body;
  readonly m_body2: b2Body;
  readonly m_collideConnected: boolean;
  m_userData: unknown;
  private readonly reference: number;
  private readonly edges: [b2JointEdge, b2JointEdge];
  /** @internal The joint's address in the physics module's memory; 0 once the joint has been destroyed. */
  address: number;
  /** @internal Use `b2World.CreateJoint`. */
  constructor(d: b2RevoluteJointDef, m: Exports) {
    const { localAnchor1: a, localAnchor2: b } = d;
    this.m_body1 = d.body1;
    this.m_body2 = d.body2;
    this.m_collideConnected = d.collideConnected;
    this.m_userData = d.userData;
    this.reference = d.referenceAngle;
    this.address = m.createJoint(
      d.body1.address,
      d.body2.address,
      a.x,
      a.y,
      b.x,
      b.y,
      d.referenceAngle,
      +d.enableLimit,
      d.lowerAngle,
      d.upperAngle,
      +d.collideConnected,
    );
    this.edges = [new b2JointEdge(this, d.body2), new b2JointEdge(this, d.body1)];
    for (const e of this.edges) {
      const of = this.opposite(e);
      e.next = of.m_jointList;
      if (e.next) e.next.prev = e;
      of.m_jointList = e;
    }
  }
  private opposite(e: b2JointEdge): b2Body {
    return e === this.edges[0] ? this.m_body1 : this.m_body2;
  }
  GetJointAngle(): number {
    return this.m_body2.GetAngle() - this.m_body1.GetAngle() - this.reference;
  }
  /** @internal Called when the joint is destroyed. Removes it from the lists of both bodies. */
  end(): void {
    for (const e of this.edges) {
      if (e.prev) e.prev.next = e.next;
      else this.opposite(e).m_jointList = e.next;
      if (e.next) e.next.prev = e.prev;
    }
    this.address = 0;
  }
}
export { b2Joint as b2RevoluteJoint };

// The classes of the values that contact listeners receive. All calls reuse the same two objects, so copy what you want
// to keep.

export class b2ContactID {
  key = 0;
}
export class b2ContactPoint {
  shape1!: b2Shape;
  shape2!: b2Shape;
  position = new b2Vec2();
  velocity = new b2Vec2();
  normal = new b2Vec2();
  separation = 0;
  friction = 0;
  restitution = 0;
  id = new b2ContactID();
}
export class b2ContactResult {
  shape1!: b2Shape;
  shape2!: b2Shape;
  position = new b2Vec2();
  normal = new b2Vec2();
  normalImpulse = 0;
  tangentImpulse = 0;
  id = new b2ContactID();
}

/** Override only the events that you need. The others then cost no time. */
export class b2ContactListener {
  Add(_point: b2ContactPoint): void {}
  Persist(_point: b2ContactPoint): void {}
  Remove(_point: b2ContactPoint): void {}
  Result(_point: b2ContactResult): void {}
}
const point = new b2ContactPoint();
const result = new b2ContactResult();
/** The number of 64-bit floats with which the physics module describes one contact event. */
const EVENT = 13;

/** The bodies or shapes of a world by their ids, with which the physics module refers to them. */
class Table<T> {
  readonly at: (T | null)[] = [];
  private readonly unused: number[] = [];
  newId(): number {
    return this.unused.pop() ?? this.at.length;
  }
  remove(id: number): void {
    this.at[id] = null;
    this.unused.push(id);
  }
}

/** Frees worlds that were garbage-collected without a call of `Destroy`, if the host supports this. */
const dropped =
  typeof FinalizationRegistry === 'function' ? new FinalizationRegistry<() => void>((free) => free()) : null;

export class b2World {
  m_lock = false;
  m_bodyList: b2Body | null = null;
  m_contactListener: b2ContactListener | null = null;
  /** @internal The world's address in the physics module's memory; 0 once the world has been destroyed. */
  address: number;
  /** @internal */
  readonly bodies = new Table<b2Body>();
  /** @internal */
  readonly shapes = new Table<b2Shape>();
  /** An error that the listener has thrown. `rethrow` throws it once the physics module has returned. */
  private failure: { error: unknown } | null = null;

  constructor(
    readonly m_worldAABB: b2AABB,
    gravity: b2Vec2,
    doSleep: boolean,
  ) {
    const { lowerBound: a, upperBound: b } = m_worldAABB;
    this.address = module.createWorld(a.x, a.y, b.x, b.y, gravity.x, gravity.y, +doSleep);
    const { destroyWorld } = module;
    const { address } = this;
    dropped?.register(this, () => destroyWorld(address), this);
  }
  /**
   * Frees the world and everything in it at once. Box2D 2.0 doesn't have this function. A world whose bodies have all
   * been destroyed uses hardly any memory, so it can also just be dropped.
   */
  Destroy(): void {
    if (this.m_lock || !this.address) return;
    while (this.m_bodyList) this.DestroyBody(this.m_bodyList);
    dropped?.unregister(this);
    module.destroyWorld(this.address);
    this.address = 0;
  }
  /** @internal Returns the physics module, and from now on passes its contact events to this world's listener. */
  use(): Exports {
    active = this;
    return module;
  }

  SetContactListener(listener: b2ContactListener | null): void {
    this.m_contactListener = listener;
    this.listen();
  }
  /**
   * Tells the physics module which events the listener overrides, so that it skips the others. The flags are those of
   * `Event` in native/glue.cpp.
   */
  private listen(): void {
    const l = this.m_contactListener;
    const none = b2ContactListener.prototype;
    module.setListening(
      this.address,
      l
        ? +(l.Add !== none.Add) |
            (l.Persist !== none.Persist ? 2 : 0) |
            (l.Remove !== none.Remove ? 4 : 0) |
            (l.Result !== none.Result ? 8 : 0)
        : 0,
    );
  }
  SetGravity(g: b2Vec2): void {
    module.setGravity(this.address, g.x, g.y);
  }

  /** Advances the world by `dt` seconds. The listener is called meanwhile and must not change the world. */
  Step(dt: number, iterations: number): void {
    if (this.m_lock || !this.address) return;
    this.listen();
    this.m_lock = true;
    try {
      this.use().step(this.address, dt, iterations);
    } finally {
      this.m_lock = false;
    }
    this.rethrow();
  }
  /**
   * @internal Throws the error that the listener has thrown, if any. Called after each function of the physics module
   * that can end contacts, because errors can't pass through the module.
   */
  rethrow(): void {
    const { failure } = this;
    this.failure = null;
    if (failure) throw failure.error;
  }
  /**
   * @internal Called by the physics module with the points of one contact. During a step, the bodies still have the
   * position and velocity with which they met.
   */
  replay(at: number, count: number): void {
    const l = this.m_contactListener;
    if (!l || this.failure) return;
    try {
      for (let n = at, end = at + count * EVENT; n < end; n += EVENT) {
        const { f } = heap;
        const type = f[n]!;
        const p = type === 8 ? result : point;
        p.shape1 = this.shapes.at[f[n + 1]!]!;
        p.shape2 = this.shapes.at[f[n + 2]!]!;
        p.position.Set(f[n + 3], f[n + 4]);
        p.normal.Set(f[n + 7], f[n + 8]);
        p.id.key = f[n + 12]!;
        if (type === 8) {
          result.normalImpulse = f[n + 5]!;
          result.tangentImpulse = f[n + 6]!;
          l.Result(result);
          continue;
        }
        point.velocity.Set(f[n + 5], f[n + 6]);
        point.separation = f[n + 9]!;
        point.friction = f[n + 10]!;
        point.restitution = f[n + 11]!;
        if (type === 1) l.Add(point);
        else if (type === 2) l.Persist(point);
        else l.Remove(point);
      }
    } catch (error) {
      this.failure = { error };
    }
  }

  /**
   * @internal Returns the physics module, for creating a body, or a shape or joint of the given bodies. Throws during a
   * step, or if one of the bodies has been destroyed.
   */
  change(...bodies: b2Body[]): Exports {
    if (this.m_lock) throw new Error('nothing can be made during a step');
    if (!bodies.every((b) => b.address)) throw new Error('the body has been destroyed');
    return this.use();
  }
  CreateBody(def: b2BodyDef): b2Body {
    this.change();
    const b = new b2Body(this, this.bodies.newId(), def);
    this.bodies.at[b.id] = b;
    b.m_next = this.m_bodyList;
    if (b.m_next) b.m_next.m_prev = b;
    this.m_bodyList = b;
    return b;
  }
  /** Removes the body with its shapes and joints. Bodies that touched it wake up. */
  DestroyBody(b: b2Body): void {
    if (this.m_lock || !b.address) return;
    const { address } = b;
    while (b.m_jointList) b.m_jointList.joint.end();
    b.end();
    for (let s = b.m_shapeList; s; s = s.m_next) s.end();
    this.use().destroyBody(address);
    for (let s = b.m_shapeList; s; s = s.m_next) this.shapes.remove(s.id);
    if (b.m_prev) b.m_prev.m_next = b.m_next;
    else this.m_bodyList = b.m_next;
    if (b.m_next) b.m_next.m_prev = b.m_prev;
    b.m_next = null; // otherwise, a reference to this body would keep all others in memory
    b.m_prev = null;
    this.bodies.remove(b.id);
    this.rethrow();
  }
  CreateJoint(def: b2RevoluteJointDef): b2Joint {
    return new b2Joint(def, this.change(def.body1, def.body2));
  }
  DestroyJoint(joint: b2Joint): void {
    if (this.m_lock || !joint.address) return;
    const { address } = joint;
    joint.end();
    this.use().destroyJoint(address);
  }
  GetBodyList(): b2Body | null {
    return this.m_bodyList;
  }

  /**
   * Replaces the content of `shapes` with the shapes that the segment crosses, the nearest first, and returns their
   * number. If `solidShapes`, this includes shapes that contain the segment's start.
   */
  Raycast(segment: b2Segment, shapes: b2Shape[], maxCount: number, solidShapes: boolean): number {
    const { p1, p2 } = segment;
    const count = Math.min(maxCount, module.raycast(this.address, p1.x, p1.y, p2.x, p2.y, +solidShapes));
    const from = module.resultWords() >> 2;
    for (let n = 0; n < count; n++) shapes[n] = this.shapes.at[heap.i[from + n]!]!;
    if (shapes.length > count) shapes.length = count; // callers reuse the array, which would keep old worlds in memory
    return count;
  }
}
