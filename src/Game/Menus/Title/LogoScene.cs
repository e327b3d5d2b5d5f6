/*
 * Registers and builds the scene that scnLogo runs. Build makes the stage first, then fills the
 * fields of scnLogo with the parts: the sun, a panel with icon, words and button, a pause menu
 * that opens in the mode for the first setup, and two shades that cover a whole canvas.
 */
namespace Zomvara;

/// <summary>Builds the scene that warns of flashing pictures: the sun wears dark glasses.</summary>
public static class LogoScene
{
    private static readonly Color wall = Color.Rgb(0x35BDB2);

    internal static void Register() => Scenes.Register(GC.SceneLogo, static () => Build());

    private static void Build()
    {
        var scene = MenuStage.Make<scnLogo>(GC.SceneLogo, wall);
        var canvas = MenuStage.MakeCanvas(scene).transform;
        MenuStage.Picture(canvas, "Back", Resources.LoadSprite("Menus/logo/warning_back/0"), 0, 0);
        scene.firstTimeSetupMenuBackground = Shade("MenuBackground", canvas);
        // With an alpha of 0 the shade is there from the start, but can't be seen until its alpha
        // is raised.
        scene.firstTimeSetupMenuBackground.color = Theme.Ink.WithAlpha(0);
        scene.sun = MenuStage.Picture(canvas, "Sun", Resources.LoadSprite("Menus/logo/warning_sun", "0"), scnLogo.SunX, scnLogo.SunY);

        var monitor = UI.Panel(canvas, "Monitor");
        monitor.rectTransform.Put(TextAnchor.UpperLeft, 172, -26, 172, 130);
        // Through the group, the panel and all that stands on it can be faded with one alpha.
        scene.monitor = monitor.gameObject.AddComponent<CanvasGroup>();
        scene.warningIcon = MenuStage.Picture(monitor.transform, "warningIcon", Resources.LoadSprite("Menus/logo/warningIcon/0"), 12, 10);
        scene.titleText = MenuWords.Make(monitor.transform, "titleText", 44, 18, 116, Theme.Ink, TextAnchor.MiddleLeft);
        scene.descriptionText = MenuWords.Make(
            monitor.transform,
            "descriptionText",
            12,
            42,
            146,
            Theme.Plum,
            TextAnchor.UpperLeft,
            height: 54
        );
        var button = Image.Make(monitor.transform, "Button", Theme.Frame("button_pointed"), ImageType.Sliced);
        button.rectTransform.Put(TextAnchor.UpperLeft, 12, -96, 140, UI.ButtonHeight);
        scene.continueText = MenuWords.Make(button.transform, "continueText", 4, 5, 132, Theme.Ink);

        scene.firstTimeSetupMenu = new GameObject("FirstTimeSetup", scene.transform).AddComponent<PauseMenu>();
        scene.firstTimeSetupMenu.pauseMenuCamera = MenuStage.MakeCamera("PauseMenuCamera", 30, ZVLayer.PauseMenu);
        scene.firstTimeSetupMenu.firstModeName = PauseModeName.FirstTimeSetup;
        // The fader has a canvas of its own with order 20 and begins opaque, so the scene stays
        // black until its alpha is lowered.
        scene.canvasFader = Shade("canvasFader", MenuStage.MakeCanvas(scene, "Fader", order: 20).transform);
        scene.canvasFader.color = Color.black;
    }

    private static Image Shade(string name, Transform parent)
    {
        var shade = Image.Make(parent, name);
        shade.rectTransform.Fill();
        // A shade fills its parent. If it caught the pointer, it would keep clicks from what lies
        // under it.
        shade.catchesPointer = false;
        return shade;
    }
}
