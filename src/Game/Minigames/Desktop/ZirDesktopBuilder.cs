/*
 * Builds the computer's scene in code: Build makes the stage and its canvas, lists the programs
 * and then calls one method for each layer. These methods hand over their results through the
 * fields of scnZirDesktop, and later ones read what earlier ones wrote there. The order of the
 * calls also stacks the layers, with later ones in front. ShowAsProgram stands apart: it changes
 * the finished password box into a window and needs what BuildVevuvur made.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Builds the screen of Zir's computer: the lock screen in front of the desktop, the windows of the games, and the old monitor.</summary>
public static class ZirDesktopBuilder
{
    private const string Pictures = "Menus/desktop/";

    // Windows of programs, and the part inside of their frame
    private const float WindowX = 42;
    private const float WindowY = 23;
    private const float WindowWidth = 267;
    private const float WindowHeight = 160;
    private const float FrameLeft = 4;
    private const float FrameTop = 15;

    // The box that shows the password
    private const float LoginWidth = 196;
    private const float LoginHeight = 72;
    /// <summary>
    /// Counted from the middle of the canvas, below it. The password box, the bars and the welcome
    /// share it, so that they appear at the same spot.
    /// </summary>
    private const float RowY = -30;

    // Programs stand side by side. More than three move together, and their buttons get narrower.
    private const float ProgramsWidth = 328;
    private const float ButtonWidth = 84;
    private const float ButtonHeight = 74;
    private const float ButtonSpacing = 96;
    private const float ButtonGap = 8;
    private const float MarkerRim = 4;
    private const float IconWidth = 64;
    private const float SecondsATap = 0.5f;

    private static readonly Color glass = Color.Rgb(0x37257F);

    public static void Build()
    {
        var scene = MenuStage.Make<scnZirDesktop>(GC.SceneZirDesktop, Color.black);
        var canvas = MenuStage.MakeCanvas(scene).transform;
        // In the order of their buttons
        scene.programs =
        [
            new("zirDesktop.stacker", "icon_stacker", scene.OpenStacker),
            new("zirDesktop.vevuvur", "icon_vevuvur", scene.OpenVevuvur),
            new("zirDesktop.shop", "icon_shop", scene.OpenMorrowlit),
        ];
        // Needs the list of programs, because it takes the number and spacing of the buttons from
        // it. BuildVevuvur and BuildStacker then write their windows into the same entries.
        BuildDesktop(scene, canvas);
        BuildLockScreen(scene, canvas);
        // Follows the lock screen, so that the password row lies in front of it.
        BuildVevuvur(scene, canvas);
        BuildStacker(scene, canvas);
        // Has to follow both windows, as only programs with a window get a title.
        BuildProgramBar(scene, canvas);
        // Comes last, so that the monitor's frame and the fader lie over the rest.
        BuildMonitor(scene, canvas);
    }

    /// <summary>The row leaves the box of the login for a window of its own.</summary>
    public static void ShowAsProgram(scnZirDesktop scene)
    {
        // The same frame that BuildVevuvur made as the password box. Only the frame is restyled
        // and moved; the bars are its siblings and stay where they are.
        var frame = scene.vevuvurBGImage;
        frame.sprite = Theme.Frame("window_4");
        frame.type = Theme.TypeOf(frame.sprite);
        // Put counts y upwards, hence the minus for a place below the top edge. MenuStage.Block
        // takes WindowY without it.
        frame.rectTransform.Put(TextAnchor.UpperLeft, WindowX, -WindowY, WindowWidth, WindowHeight);
        frame.rectTransform.localScale = Vector3.One;
        // Child 0 is the Glass, which BuildVevuvur makes first and leaves hidden. A child added
        // before it there would be shown in its stead.
        frame.transform.GetChild(0).gameObject.SetActive(true);
        frame.gameObject.SetActive(true);
    }

    private static void BuildDesktop(scnZirDesktop scene, Transform canvas)
    {
        var desktop = scene.desktopScreen = MenuStage.Page(canvas, "Desktop");
        MenuStage.Picture(desktop, "Wallpaper", Resources.LoadSprite(Pictures + "wallpaper/0"), 0, 0);
        var feet = MenuStage.Picture(desktop, "Feet", Resources.LoadSprite(Pictures + "feet/0"), 232, 14);
        feet.gameObject.AddComponent<SpriteAnimation>(a =>
        {
            a.currentAnimationData.sprites = [.. Resources.LoadSheet(Pictures + "feet").frames];
            a.singleSpriteDuration = SecondsATap;
            a.playing = true;
        });

        var bar = scene.desktopBar = MenuStage.Page(desktop, "Programs");
        MenuWords.Set(MenuWords.Make(bar, "Title", 16, 14, 200, Theme.Paper, TextAnchor.MiddleLeft), ZVString.Get("zirDesktop.title"));
        scene.shopNote = MenuWords.Make(bar, "Note", 60, 148, 232, Theme.Paper);
        // Three programs: 328 / 3 is about 109, so the limit of 96 holds and the buttons keep
        // their 84. Four programs: 82 apart, and 82 - 8 = 74 wide, which leaves the gap of 8
        // between them.
        var spacing = MathF.Min(ButtonSpacing, ProgramsWidth / scene.programs.Length);
        var width = MathF.Min(ButtonWidth, spacing - ButtonGap);
        // Made before the buttons, so it lies behind them and only its rim of 4 shows on each
        // side.
        var marker = Image.Make(bar, "Marker", Resources.LoadSprite(Pictures + "marker/0").WithBorder(8, 8, 8, 8), ImageType.Sliced);
        marker.catchesPointer = false;
        scene.currentProgramSelected = marker.rectTransform;
        scene.currentProgramSelected.Put(TextAnchor.MiddleCenter, 0, 0, width + 2 * MarkerRim, ButtonHeight + 2 * MarkerRim);
        // Places the row around the middle. With three programs the buttons stand at -96, 0 and
        // 96; with four at -123, -41, 41 and 123.
        scene.programButtons =
        [
            .. scene.programs.Select(
                (program, i) => MakeProgramButton(bar, program, (i - (scene.programs.Length - 1) / 2f) * spacing, width)
            ),
        ];
    }

    private static Button MakeProgramButton(RectTransform bar, ZirProgram program, float x, float width)
    {
        var frame = UI.Panel(bar, program.icon, "panel_flat");
        frame.rectTransform.Put(TextAnchor.MiddleCenter, x, -4, width, ButtonHeight);
        // Centres the icon: a button of 84 leaves 10 on either side, one of 74 leaves 5. Below a
        // width of 64 the icon would stick out.
        MenuStage.Picture(frame.transform, "Icon", Resources.LoadSprite($"{Pictures}{program.icon}/0"), (width - IconWidth) / 2, 7);
        MenuWords.Set(MenuWords.Make(frame.transform, "Words", 4, 59, width - 8, Theme.Ink), ZVString.Get(program.key));
        return frame.gameObject.AddComponent<Button>(b =>
        {
            b.canBeSelected = false;
            b.onClick = program.open;
        });
    }

    private static void BuildLockScreen(scnZirDesktop scene, Transform canvas)
    {
        scene.lockScreen = MenuStage.Page(canvas, "LockScreen");
        var login = MenuStage.Page(scene.lockScreen, "Login");
        // The group holds the night picture and the avatar but not the password row, which belongs
        // to the Vevuvur page, so the two can fade independently.
        scene.loginCanvas = login.gameObject.AddComponent<CanvasGroup>();
        MenuStage.Picture(login, "Night", Resources.LoadSprite(Pictures + "lock/0"), 0, 0);
        var avatar = scene.avatarLayer = RectTransform.Make("Avatar", login).Put(TextAnchor.MiddleCenter, 0, 48, 120, 84);
        scene.loginInitialPosition = 4;
        var portrait = UI.Panel(avatar, "Portrait", "panel_flat");
        portrait.rectTransform.Put(TextAnchor.UpperCenter, 0, 0, 84, 62);
        var glassPane = MenuStage.Block(portrait.transform, "Ground", Color.Rgb(0x1FC4A0), 4, 4, 76, 54);
        scene.portrait = MenuStage.Picture(glassPane.transform, "Zir", MenuStage.Person("Characters/Zir"), 0, 0);
        MenuWords.Set(MenuWords.Make(avatar, "Name", 0, 66, 120, Theme.Paper), ZVString.Get("zirDesktop.user"));
    }

    private static void BuildVevuvur(scnZirDesktop scene, Transform canvas)
    {
        // VevuvurProgram has to be the index of this program in the list that Build makes. The
        // page is kept both as the program's window and as vevuvurScreen.
        var screen = scene.programs[scnZirDesktop.VevuvurProgram].window = scene.vevuvurScreen = MenuStage.Page(canvas, "Vevuvur");
        var frame = scene.vevuvurBGImage = UI.Panel(screen, "Frame", "panel_night");
        frame.rectTransform.Put(TextAnchor.MiddleCenter, 0, RowY, LoginWidth, LoginHeight);
        // Laid out for the window that ShowAsProgram makes of the frame, not for the smaller
        // password box.
        var inside = MenuStage.Block(frame.transform, "Glass", glass, FrameLeft, FrameTop, StackerView.Width, StackerView.Height);
        MenuWords.Set(
            MenuWords.Make(inside.transform, "Rule", 8, 122, StackerView.Width - 16, Theme.Paper),
            ZVString.Get("vevuvur.description"),
            bold: false
        );
        // Stays hidden while the frame serves as the password box. ShowAsProgram shows it.
        inside.gameObject.SetActive(false);

        // Has no size of its own and only marks the point around which the bars stand. It hangs on
        // the page and not on the frame, so restyling the frame doesn't move it.
        var game = RectTransform.Make("Bars", screen).Put(TextAnchor.MiddleCenter, 0, RowY, 0, 0);
        scene.vevuvurManager = game.gameObject.AddComponent<VevuvurManager>(m =>
        {
            m.zirDesktop = scene;
            m.bars = [.. Enumerable.Range(0, VevuvurManager.Bars).Select(i => MakeBar(game, m, i))];
            m.scoreText = MenuWords.Make(screen, "Score", 76, 48, 200, Theme.Yellow, TextAnchor.UpperCenter, height: 26);
            m.bestText = MenuWords.Make(screen, "Best", 76, 68, 200, Theme.Paper);
        });
        screen.gameObject.SetActive(false);
    }

    private static TapBar MakeBar(RectTransform row, VevuvurManager manager, int index)
    {
        // The picture is a sibling of the object with the TapBar, not its child, so moving that
        // object doesn't move the picture by itself.
        var image = Image.Make(row, "Picture" + index, Resources.LoadSprite(Pictures + "bar/0").WithBorder(2, 2, 2, 4), ImageType.Sliced);
        image.catchesPointer = false;
        // With the pivot in the lower left corner, a change of size lets the picture grow upwards
        // and to the right while its foot stays put.
        image.rectTransform.pivot = Vector2.Zero;
        return RectTransform
            .Make("Bar" + index, row)
            .gameObject.AddComponent<TapBar>(b =>
            {
                b.index = index;
                b.manager = manager;
                b.image = image;
            });
    }

    private static void BuildStacker(scnZirDesktop scene, Transform canvas)
    {
        // As with Vevuvur, StackerProgram has to match the place of this program in the list.
        var screen = scene.programs[scnZirDesktop.StackerProgram].window = scene.stackerScreen = MenuStage.Page(canvas, "Stacker");
        var frame = UI.Panel(screen, "Frame", "window_1");
        frame.rectTransform.Put(TextAnchor.UpperLeft, WindowX, -WindowY, WindowWidth, WindowHeight);
        var inside = MenuStage.Block(frame.transform, "Glass", Color.black, FrameLeft, FrameTop, StackerView.Width, StackerView.Height);
        var game = RectTransform.Make("Game", inside.transform).Fill();
        scene.stackerManager = game.gameObject.AddComponent<ZodiriStackerManager>(m =>
        {
            m.zirDesktop = scene;
            StackerView.Make(game, m);
        });
        // The game is switched off separately from its page, so showing the window alone doesn't
        // set the game running.
        game.gameObject.SetActive(false);
        screen.gameObject.SetActive(false);
    }

    /// <summary>The titles of the windows, and the two signs beside them. Both close the window, which flies back into its icon.</summary>
    private static void BuildProgramBar(scnZirDesktop scene, Transform canvas)
    {
        // As large as the windows, so that it grows with them.
        var bar = scene.programBar = MenuStage.Page(canvas, "ProgramBar");
        // The shop has no window and so gets no title; its title stays unset.
        foreach (var program in scene.programs)
            if (program.window is not null)
                program.title = MakeTitle(bar, program.key);
        // One button covers both signs. It reaches from 42 + 267 - 31 = 278 to 305, which ends 4
        // before the window's right edge at 309.
        var close = MenuStage.Block(bar, "Close", Color.clear, WindowX + WindowWidth - 31, WindowY, 27, 15);
        // The block is fully transparent, and this lets it take clicks all the same.
        close.catchesPointer = true;
        close.gameObject.AddComponent<Button>(b =>
        {
            b.canBeSelected = false;
            b.onClick = scene.CloseProgram;
        });
        bar.gameObject.SetActive(false);
    }

    private static RectTransform MakeTitle(RectTransform bar, string words)
    {
        // The key serves as the object's name as well. All titles get the same place, so only one
        // of them can be legible at a time.
        var title = MenuWords.Make(bar, words, WindowX + 17, WindowY + 4, 190, Theme.Ink, TextAnchor.MiddleLeft);
        MenuWords.Set(title, ZVString.Get(words));
        return title.rectTransform;
    }

    private static void BuildMonitor(scnZirDesktop scene, Transform canvas)
    {
        var welcome = RectTransform.Make("Welcome", canvas).Put(TextAnchor.MiddleCenter, 0, RowY, 200, 50);
        // The group lets the wool and the words fade as one.
        scene.welcomeLayer = welcome.gameObject.AddComponent<CanvasGroup>();
        var ball = MenuStage.Picture(welcome, "Wool", Resources.LoadSprite(Pictures + "wool/0"), 0, 0);
        // Moves the picture from the corner to the middle of the layer, 12 above its centre.
        scene.loadingIcon = ball.rectTransform.Put(TextAnchor.MiddleCenter, 0, 12, 24, 24);
        MenuWords.Set(MenuWords.Make(welcome, "Words", 0, 32, 200, Theme.Ink), ZVString.Get("zirDesktop.welcome"));
        welcome.gameObject.SetActive(false);

        MenuStage.Picture(canvas, "Monitor", Resources.LoadSprite(Pictures + "bezel/0"), 0, 0);
        var note = MenuStage.Picture(canvas, "Note", Resources.LoadSprite(Pictures + "note/0"), 292, 144);
        scene.passwordNote = note.gameObject;
        MenuWords.Set(
            MenuWords.Make(note.transform, "Words", 4, 8, 44, Theme.Ink, TextAnchor.UpperCenter, height: 40),
            ZVString.Get("zirDesktop.note"),
            bold: false
        );
        // Made after the monitor's picture, so that the button isn't covered by it.
        CornerButton.MakeExit(canvas);
        scene.keys = KeyInfoPanel.Make(canvas, ("customLevelSelect.helpPanel.back", ZVInputAction.Cancel, Key.Escape));
        // The last child, so it covers even the monitor, the note and the keys. It starts out
        // black, and the scene stays dark until the fader is cleared.
        scene.mainFader = MenuStage.Block(canvas, "Fader", Color.black, 0, 0, MenuStage.Width, MenuStage.Height);
    }
}
