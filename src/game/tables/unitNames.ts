// The names for new units. Spies get one of `girlNames`.
const list = (text: string): readonly string[] => text.split(/,\s+/);

/**
 * Line breaks count as the whitespace after a comma, so the text may wrap there. A comma with no
 * whitespace after it separates nothing: `Kate,Sam` would become one name.
 */
export const girlNames =
  list(`Dolly, Bunty, Phyllis, Maureen, Sarah, Traa-laa, Kate, Sam, Sally, Mavis, Jean, Betsy, Prudence, Prunella,
Polly, Audry, Jo, Hyacinth, Persephone, Fanny, Lynda, Shirley`);

/**
 * Spaces alone don't separate, so `Lil Tamsel` and `Big Al` each stay one name. Nothing is trimmed
 * or filtered: a space before `Barry` or a comma after `Stu` would become part of that name, and a
 * repeated name is a separate element each time.
 */
export const defaultNames =
  list(`Barry, Carl, Lil Tamsel, Alf, Archie, Arnie, Artie, Baz, Benny, Bernie, Bert, Big Al, Bill, Billy, Bob, Bobby,
Boris, Boz, Brian, Bruno, Buck, Bud, Buster, Butch, Buzz, Cal, Cecil, Charlie, Chas, Chester, Chip, Chuck, Clem,
Cliff, Clive, Clyde, Colin, Connor, Coop, Curly, Cyril, Dale, Dan, Danny, Dave, Davy, Dean, Del, Den, Denny,
Derek, Des, Dexter, Dick, Dickie, Doc, Don, Doug, Duke, Duncan, Dusty, Dwayne, Earl, Ed, Eddie, Elmer, Ernie,
Errol, Fergus, Finn, Floyd, Frank, Frankie, Fred, Freddie, Gary, Gaz, George, Gil, Gordon, Graham, Greg, Gus,
Guy, Hal, Hank, Harold, Harry, Harvey, Hector, Herb, Herbie, Horace, Howie, Hugh, Ian, Ike, Ivan, Jack, Jake,
Jasper, Jed, Jeff, Jerry, Jim, Jimmy, Joe, Joey, Johnny, Keith, Ken, Kenny, Kev, Kurt, Lance, Larry, Len, Lenny,
Leroy, Les, Lester, Lou, Luke, Mac, Mack, Malcolm, Marv, Max, Melvin, Merv, Mick, Mickey, Mike, Milo, Mitch,
Monty, Morris, Ned, Neil, Nick, Nigel, Norm, Norman, Olly, Oscar, Otis, Otto, Ozzie, Paddy, Pat, Percy, Pete,
Phil, Pip, Ralph, Randy, Ray, Red, Reg, Rex, Rick, Rob, Rocky, Rodney, Roger, Ron, Dusty, Ronnie, Roy, Rufus,
Russ, Rusty, Sammy, Scott, Sid, Spike, Stan, Steve, Stu`);
