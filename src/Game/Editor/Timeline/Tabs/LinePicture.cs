/*
 * Builds one line of a side panel, with its name at the left and a live picture at the right. Make
 * assembles the parts, Place must run again when the lines scroll or change height, and Show takes
 * each new picture. The pointer events only set a flag, which Show reads to pass the picture on to
 * the editor's view.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>A line's name with a small live picture of its room or window. While the pointer is over it, the preview shows that picture.</summary>
public sealed class LinePicture : ZVEditorBase
{
    private const int Left = 3;
    private const int PictureWidth = 22;

    private int index;
    private RectTransform box = null!;
    private RawImage preview = null!;

    /// <summary>The edge of the line.</summary>
    internal Image outline = null!;
    internal bool isPointedAt;

    public Text label = null!;

    public static LinePicture Make(Transform parent, int index, string name) =>
        GameObject.Assemble(() =>
        {
            var outline = EditorLook.Block(parent, "Line " + index, Theme.Ink);
            return outline.gameObject.AddComponent<LinePicture>(line =>
            {
                line.index = index;
                line.box = outline.rectTransform;
                line.outline = outline;
                EditorLook.Block(line.box, "Paper", Theme.Paper).rectTransform.Fill(1, 1, 1, 1);
                line.label = Text.Make(line.box, "Text", name, TextAnchor.MiddleLeft, Theme.Ink);
                line.label.wrap = false;
                line.label.rectTransform.Fill(4, 0, PictureWidth + 2);
                line.preview = RawImage.Make(line.box, "Preview");
                // The box is SidePanelWidth - 5 wide and the left inset is SidePanelWidth - 28, so
                // 23 pixels remain, and the right inset of 1 leaves PictureWidth.
                line.preview.rectTransform.Fill(EditorLook.SidePanelWidth - Left - 3 - PictureWidth, 1, 1, 1);
                line.box.gameObject.AddComponent<ClipRect>();
                line.box.gameObject.AddComponent<ZVEventTrigger>(trigger =>
                {
                    trigger.onPointerEnter = _ => line.isPointedAt = true;
                    trigger.onPointerExit = _ => line.isPointedAt = false;
                });
            });
        });

    internal void Place()
    {
        // Up is positive: with index 2, cells of 20 and scrollY 10, the line lies at -30, 30
        // pixels below the top.
        box.Put(TextAnchor.UpperLeft, Left, model.grid.scrollY - index * cellHeight, EditorLook.SidePanelWidth - 2 - Left, cellHeight);
        label.font = cellHeight < TimelineGrid.DefaultCellSize ? Fonts.Small : Fonts.Plain;
    }

    /// <param name="picture">What the room or window shows now, or null if it is dark.</param>
    internal void Show(Texture? picture)
    {
        preview.picture = picture;
        preview.color = picture is null ? Theme.Ink : Color.white;
        // A dark line leaves the preview as it is.
        if (isPointedAt && picture is not null)
            editor.view.ShowInstead(picture);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // A line hidden under the pointer could otherwise keep the flag and take over the preview
        // at a later Show.
        isPointedAt = false;
    }
}
