/**
 * Returns the HTML code of the page that shows a list of options. It is parsed as XML, so its script and style must not
 * contain "<", ">" or "&".
 */
export const popupPage = (fontSize: number): string => `<html><head>
<meta http-equiv="Content-Type" content="text/html;charset=utf-8"/>
<script>
var selectedIndex = -1;
function updateSelectedIndexJS(itemIndex) {
  var old = selectedIndex === -1 ? null : document.getElementById(selectedIndex);
  if (old) if (old.className.indexOf("Selected") === 0) {
    old.className = old.className.slice(8);
    selectedIndex = -1;
  }
  var item = document.getElementById(itemIndex);
  if (item) if (!/Disabled|Selected/.test(item.className)) {
    item.className = "Selected" + item.className;
    selectedIndex = itemIndex;
  }
}
</script>
<style>
div { padding: 0 4px; -webkit-user-select: none; user-select: none; cursor: default; font-size: ${fontSize}px; }
.PopupItem:hover, .GroupPopupItem:hover { background: #b5e7ff; }
.SelectedPopupItem, .SelectedGroupPopupItem { background: #84d3ff; }
.SelectedPopupItem:hover, .SelectedGroupPopupItem:hover { background: #5ab2ef; }
.GroupPopupItem, .DisabledGroupPopupItem, .SelectedGroupPopupItem { padding-left: 12px; }
.DisabledPopupItem, .DisabledGroupPopupItem, .DisabledGroupLabel { color: #aaaaaa; }
.GroupLabel, .DisabledGroupLabel { font-weight: bold; }
</style></head>
<body style="margin: 0; padding: 0; background: red" onclick="onClickPopup(-1)">
<div id="popupItemsRoot" style="border: 1px solid #5a5d5a; position: absolute; top: 0; left: 0; overflow: auto; background-color: #e7e7e7; padding: 0; margin: 0"/>
</body></html>`;
