/*
 * Displays a comment's position, text and colours for reading only. BuildLines makes the empty
 * parts once, and each call of Show opens the panel and fills them from the given comment, without
 * binding anything to it.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Shows a comment while the level plays past it.</summary>
public sealed class InspectorPanel_CommentShow : FormPanel
{
    private const int Border = 4;

    private Text place = null!;
    private Image ground = null!;
    private Text comment = null!;

    public void Show(LevelEvent_Comment shown)
    {
        // Comes first because the texts filled below do not exist until BuildLines has run.
        ShowPanel(this, ZVString.Get("editor.Comment"), shown.defaultTab);
        place.text =
            $"{ZVString.Get("editor.bar")}{ZVString.colon}{shown.bar}   {ZVString.Get("editor.beat")}{ZVString.colon}{NumberText.Write(shown.beat)}";
        comment.text = shown.text ?? "";
        ZVStringToUIText.Apply(comment, changeFontForLanguage: true, isStatusText: false, 0);
        // Measured after Apply has set the font. The ground adds the border above and below: a
        // text 30 high gets a ground of 38.
        comment.rectTransform.SetSize(height: comment.preferredHeight);
        ground.rectTransform.SetSize(height: comment.preferredHeight + 2 * Border);
        (comment.color, ground.color, _) = shown.GetCommentColors(editing: false);
    }

    protected override void BuildLines()
    {
        place = Text.Make(Line(""), "Place", "", Corner.MiddleLeft, Theme.Plum);
        place.rectTransform.Fill();
        ground = EditorLook.Block(transform, "Comment", Theme.Paper);
        ground.rectTransform.SetSize(Property.propertySize);
        comment = Text.Make(ground.transform, "Text", "", Corner.UpperLeft);
        // The negative offset moves the text down from the upper edge. Its height stays 0 until
        // Show measures the words.
        comment.rectTransform.Put(Corner.UpperLeft, Border, -Border, Property.propertySize - 2 * Border, 0);
    }
}
