namespace Zomvara;

/// <summary>
/// Two signs that show on which side of the keyboard each player sits. Before the level starts, the players can change sides with left and
/// right.
/// </summary>
public sealed class PlayerSides : ZVBase
{
    /// <summary>So far below the upper edge, the screen is free again.</summary>
    public const float Bottom = Top + Height;

    private const float Width = 76;
    private const float Height = 32;
    private const float Top = 36;

    private Image one = null!;

    private Image two = null!;

    public static PlayerSides Make(Canvas canvas) =>
        GameObject.Assemble(() =>
        {
            var panel = UI.Panel(canvas.transform, "PlayerSides", "panel_flat");
            panel.rectTransform.Put(TextAnchor.UpperCenter, 0, -Top, Width, Height);
            panel.gameObject.SetActive(false);
            foreach (var (arrow, x) in (ReadOnlySpan<(string, float)>)[("left", -28), ("right", 28)])
                Image
                    .Make(panel.transform, arrow, Resources.LoadSprite("UI/Tools", arrow))
                    .rectTransform.Put(TextAnchor.MiddleCenter, x, 1, 11, 11);
            return panel.gameObject.AddComponent<PlayerSides>(sides =>
            {
                sides.one = Badge(panel.transform, ZVPlayer.P1);
                sides.two = Badge(panel.transform, ZVPlayer.P2);
            });
        });

    /// <summary>The number of a player, in the colour that this player's beds and hand have.</summary>
    public static Image Badge(Transform parent, ZVPlayer player)
    {
        var (number, frame) = player == ZVPlayer.P1 ? ("1", "name_blue") : ("2", "name_orange");
        var badge = UI.Panel(parent, number, frame);
        UI.Label(badge.transform, number, TextAnchor.MiddleCenter, Theme.Paper, bold: true).rectTransform.Fill();
        return badge;
    }

    public void Show(bool show)
    {
        gameObject.SetActive(show);
        if (show)
            Refresh();
    }

    public void Refresh()
    {
        // Player 1 is on the right unless the players have changed sides.
        var x = ZVInput.actuallySwapped ? -10 : 10;
        one.rectTransform.Put(TextAnchor.MiddleCenter, x, 1, 17, 17);
        two.rectTransform.Put(TextAnchor.MiddleCenter, -x, 1, 17, 17);
    }
}
