/*
 * Builds one line of the folder, a picture with the file's name to its right; scrCareLessWindow
 * stacks these lines and hides those outside its list.
 */
namespace Zomvara;

/// <summary>A line of Zadi's folder: a small picture and a name.</summary>
public sealed class scrCareLessFile : ZVBase
{
    private const float TextX = 14;

    public SheetSprite iconImage = null!;
    public TextMesh fileText = null!;

    public static scrCareLessFile Make(Transform parent, string name, Sprite icon, int order) =>
        new GameObject(name, parent).AddComponent<scrCareLessFile>(file =>
        {
            // The picture sits at x = 7, halfway to the text at 14, and both lie 5 below the
            // object's own position.
            file.iconImage = new GameObject("Icon", file.transform) { transform = { x = TextX / 2, y = -5 } }.AddComponent<SheetSprite>();
            file.iconImage.sprite = icon;
            file.iconImage.sortingLayer = SortingLayer.Background;
            file.iconImage.sortingOrder = order;
            file.fileText = CareLessText.Make(file.transform, name, TextAnchor.MiddleLeft, order);
            file.fileText.transform.localPosition = new(TextX, -5, 0);
        });
}
