/*
 * Shows two framed arms, one for each player, and lets one be chosen. Make builds the page and has
 * to come first, because ShowArms and Select reach into the arrays that MakeButton fills. The
 * scene calls ShowArms once the saved arms are loaded. Pointing at a frame and the scene's up and
 * down keys both go through Select, which marks a frame. A click goes straight to the callback
 * choose, with the player of that frame.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Asks whose sleeve is to be painted. Both lie on the operating table.</summary>
public sealed class SleeveSplash
{
    private const float ButtonWidth = 312;
    private const float ButtonHeight = 54;
    private static readonly Color unselected = Color.Rgb(0x5A2FA6);

    public RectTransform container = null!;
    private readonly Image[] frames = new Image[2];
    private readonly SleevePreview[] previews = new SleevePreview[2];

    /// <summary>The player whose sleeve a press would choose.</summary>
    public ZVPlayer selected { get; private set; }

    public static SleeveSplash Make(Transform canvas, Action<ZVPlayer> choose)
    {
        var splash = new SleeveSplash { container = MenuStage.Page(canvas, "Splash") };
        MenuStage.Picture(splash.container, "Ground", Resources.LoadSprite("Menus/sleeve/theatre/0"), 0, 0);
        MenuWords.Set(
            MenuWords.Make(splash.container, "Title", 26, 16, 300, Theme.Paper),
            ZVString.Get("sleevePaint.titleSplash"),
            scale: 2
        );
        splash.MakeButton(ZVPlayer.P1, 52, choose);
        splash.MakeButton(ZVPlayer.P2, 116, choose);
        MenuWords.Set(
            MenuWords.Make(splash.container, "Instructions", 20, 180, 312, Theme.Paper),
            ZVString.Get("sleevePaint.splashInstructions")
        );
        CornerButton.MakeExit(splash.container);
        // Select colours both frames, so it can come only after both calls of MakeButton.
        splash.Select(ZVPlayer.P1);
        return splash;
    }

    /// <summary>
    /// The arrays are indexed by the number of the player, so the first arm must be that of P1 and
    /// the second that of P2.
    /// </summary>
    public void ShowArms(ArmSkin first, ArmSkin second)
    {
        previews[0].SetArmSkin(first);
        previews[1].SetArmSkin(second);
    }

    public void Select(ZVPlayer player)
    {
        selected = player;
        // One pass repaints both frames, so the one marked before loses its mark without being
        // remembered.
        for (var i = 0; i < frames.Length; i++)
            frames[i].color = i == (int)player ? Theme.Yellow : unselected;
    }

    private void MakeButton(ZVPlayer player, float y, Action<ZVPlayer> choose)
    {
        var frame = frames[(int)player] = MenuStage.Block(container, "Load" + player, unselected, 20, y, ButtonWidth, ButtonHeight);
        frame.catchesPointer = true;
        frame.gameObject.AddComponent<MenuTarget>(t =>
        {
            t.onPointed = () => Select(player);
            t.onClick = () => choose(player);
        });
        // The cloth is 306 by 48 in a frame of 312 by 54. The rim of 3 that stays free around it
        // is what shows the colour set by Select.
        var cloth = MenuStage.Block(frame.transform, "Cloth", Color.Rgb(0xD5DCEC), 3, 3, ButtonWidth - 6, ButtonHeight - 6);
        cloth.gameObject.AddComponent<ClipRect>();
        MenuWords.Set(
            MenuWords.Make(
                cloth.transform,
                "Name",
                8,
                6,
                ButtonWidth - 22,
                Theme.Ink,
                player == ZVPlayer.P1 ? TextAnchor.MiddleLeft : TextAnchor.MiddleRight
            ),
            ZVString.Get(player == ZVPlayer.P1 ? "rankscreen.playerOne" : "rankscreen.playerTwo")
        );
        var preview = previews[(int)player] = SleevePreview.Make(cloth.transform, "Arm");
        ((RectTransform)preview.transform).Put(TextAnchor.UpperCenter, 0, -20, SleevePreview.Width, SleevePreview.Height);
        // The arms reach in from their own sides, as they do in levels.
        if (player == ZVPlayer.P2)
            preview.transform.localScale = new Vector3(-1, 1, 1);
    }
}
