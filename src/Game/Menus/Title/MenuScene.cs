/*
 * Builds the main menu and hands its parts to scnMenu, which moves between them. The sections are
 * pages of one canvas: the main page fills the screen, the slots lie one screen below it and the
 * credits one screen to the left. The ward and the cellar belong to a separate world object, and
 * the settings and the black overlay get a camera and a canvas of their own. The order counts,
 * because later parts are put on pages and use fields that were set before them.
 */
namespace Zomvara;

/// <summary>Builds the scene of the main menu.</summary>
public static class MenuScene
{
    private const float CreditsX = 36;
    private const float CreditsWidth = 172;
    private static readonly Color sky = Color.Rgb(0xD6F5DC);

    internal static void Register() => Scenes.Register(GC.SceneMainMenu, static () => Build());

    private static void Build()
    {
        var menu = MenuStage.Make<scnMenu>(GC.SceneMainMenu, sky);
        var world = new GameObject("World").transform;
        // The result of Find is used without a check, so the template of the ward must be known
        // before this scene is built.
        menu.mainWard = Templates.Find(LevelBase.LevelAssetName<ZVMainWard>())!.Make<ZVMainWard>(world);
        // The ward starts halfway between the two ends of its range.
        menu.mainWard.x = (scnMenu.minWardX + scnMenu.maxWardX) / 2;
        var basement = new GameObject("Basement", world) { transform = { localPosition = new(0, -MenuStage.Height / 2, 0) } }.transform;
        MenuStage.Layer(basement, "menu/cellar", 0, MenuStage.Height / 2, 5);
        menu.washing = MenuStage.Layer(basement, "menu/washing", 0, MenuStage.Height / 2 - 30, 6);

        var canvas = MenuStage.MakeCanvas(menu).transform;
        menu.mainMenu = MenuStage.Page(canvas, "MainMenu");
        menu.logo = Logo.Make(menu.mainMenu);
        MakeInstructions(menu);
        MakeVersion(menu);
        menu.options = TitleOptions.Make(menu.mainMenu);
        // The key for selecting comes first, because SlotSection.ShowKeys changes the text of the
        // first entry to say what a press does.
        menu.keys = KeyInfoPanel.Make(
            menu.mainMenu,
            ("customLevelSelect.helpPanel.select", ZVInputAction.Main, Key.Space),
            ("customLevelSelect.helpPanel.back", ZVInputAction.Cancel, Key.Escape)
        );
        menu.slotMenu = MenuStage.Page(canvas, "SlotMenu");
        menu.slotMenu.anchoredY = -MenuStage.Height;
        menu.slotSection = SlotSection.Make(menu.slotMenu);
        MakeCredits(menu, canvas);
        menu.barTransition = BarTransition.Make(canvas);
        menu.settingsMenu = new GameObject("SettingsMenu", menu.transform).AddComponent<PauseMenu>();
        menu.settingsMenu.pauseMenuCamera = MenuStage.MakeCamera("PauseMenuCamera", 30, ZVLayer.PauseMenu);
        menu.settingsMenu.firstModeName = PauseModeName.MainMenuSettings;
        menu.overlay = Image.Make(MenuStage.MakeCanvas(menu, "Overlay", order: 20).transform, "Black");
        menu.overlay.rectTransform.Fill();
        // The overlay covers the whole screen, so it lets the pointer through even while it is
        // shown.
        menu.overlay.catchesPointer = false;
        menu.overlay.gameObject.SetActive(false);
    }

    private static void MakeInstructions(scnMenu menu)
    {
        menu.logoInstructions = MenuStage.Block(menu.mainMenu, "logoInstructions", Theme.Ink, 0, 0, 100, 15).rectTransform;
        menu.logoInstructions.Put(TextAnchor.UpperCenter, 0, -179, 100, 15);
        menu.logoInstructionsText = MenuWords.Make(menu.logoInstructions, "Words", 0, 0, 0, Theme.Yellow);
        // The words have a fixed width of 300, so their room doesn't depend on the block behind
        // them, which is 100 wide.
        menu.logoInstructionsText.rectTransform.Put(TextAnchor.UpperCenter, 0, 0, 300, MenuWords.LineHeight);
    }

    /// <summary>The version stands in the lower left corner. While the options are open, a click on it shows the details of the build.</summary>
    private static void MakeVersion(scnMenu menu)
    {
        var words = MenuWords.Make(menu.mainMenu, "Version", 4, MenuStage.Height - 11, 200, Theme.Plum, TextAnchor.MiddleLeft);
        // Without this, the text would not be hit by the pointer, and the click below would not
        // arrive.
        words.catchesPointer = true;
        words.gameObject.AddComponent<EightSidedOutline>(static o => o.effectColor = Theme.Paper);
        var version = words.gameObject.AddComponent<ZVVersionText>(v => v.text = words);
        words.gameObject.AddComponent<ClickEvent>().PointerClick += () => menu.OnClickIn(MenuSection.MainMenu, version.NextPage);
    }

    /// <summary>The text scrolls over the night sky, and the people walk in front of it.</summary>
    private static void MakeCredits(scnMenu menu, Transform canvas)
    {
        menu.creditsTransform = MenuStage.Page(canvas, "Credits");
        menu.creditsTransform.anchoredX = -MenuStage.Width;
        // Later siblings are drawn on top. Back is made before the column of text and Front after
        // it, which puts the text between the sky and the people.
        var back = MenuStage.Page(menu.creditsTransform, "Back");
        var column = RectTransform
            .Make("Column", menu.creditsTransform)
            .Put(TextAnchor.UpperLeft, CreditsX, 0, CreditsWidth, MenuStage.Height);
        var page = RectTransform.Make("Page", column).Put(TextAnchor.UpperCenter, 0, 0, CreditsWidth, MenuStage.Height);
        var scroller = page.gameObject.AddComponent<CreditsScroller>();
        var text = Credits.Make(page, CreditsWidth);
        // The text begins below the screen.
        text.rect.anchoredY = -MenuStage.Height;
        menu.creditsPages = [scroller];
        menu.creditsNight = CreditsNight.Make(back, MenuStage.Page(menu.creditsTransform, "Front"));
        // Made after the other pages, so the button lies on top of them.
        CornerButton.MakeExit(menu.creditsTransform);
        // The page is switched off as well as the section around it, so both must be switched on
        // before the text can be seen.
        page.gameObject.SetActive(false);
        menu.creditsTransform.gameObject.SetActive(false);
    }
}
