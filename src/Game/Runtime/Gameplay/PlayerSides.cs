using Zomvara.Engine;

namespace Zomvara;

/// <summary>Before two players begin: who sits on which side of the keyboard. Left and right change them over.</summary>
public sealed class PlayerSides : ZVBase
{
    private const float Width = 76, Height = 32, Top = 36;

    private Image left = null!, right = null!;

    public static PlayerSides Make(Canvas canvas) => GameObject.Assemble(() =>
    {
        var panel = UI.Panel(canvas.transform, "PlayerSides", "panel_flat");
        panel.rectTransform.Put(TextAnchor.UpperCenter, 0, -Top, Width, Height);
        panel.gameObject.SetActive(false);
        Piece("UI/Tools", "left", -26);
        Piece("UI/Tools", "right", 26);
        return panel.gameObject.AddComponent<PlayerSides>(p => (p.left, p.right) = (Piece("Row/Mark", "p2", -10), Piece("Row/Mark", "p1", 10)));

        Image Piece(string sheet, string frame, float x)
        {
            var piece = Image.Make(panel.transform, frame, Resources.LoadSprite(sheet, frame));
            piece.rectTransform.Put(TextAnchor.MiddleCenter, x, 1, piece.rectTransform.width, piece.rectTransform.height);
            return piece;
        }
    });

    public void Show(bool show)
    {
        gameObject.SetActive(show);
        if (show) Refresh();
    }

    public void Refresh()
    {
        var (atLeft, atRight) = ZVInput.actuallySwapped ? ("p1", "p2") : ("p2", "p1");
        (left.sprite, right.sprite) = (Resources.LoadSprite("Row/Mark", atLeft), Resources.LoadSprite("Row/Mark", atRight));
    }
}
