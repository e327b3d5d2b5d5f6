/*
 * Makes the camera, canvas and widgets of the import panel in code and hands them to a
 * LevelImporter, whose fields are the result of the work. Make sets up the night, the camera and
 * the canvas, then MakePanel adds the importer component and passes it to one helper per area of
 * the screen. The helpers return nothing: they fill the importer's fields, so the component must
 * exist before they run. The class keeps no state of its own. MakeLine stands apart from this path
 * and makes single lines for the list.
 */
namespace Zomvara;

/// <summary>Builds the import panel: an ambulance whose open doors show the list. Its buttons are on the bumper.</summary>
public static class LevelImporterPanel
{
    /// <summary>
    /// Camera and canvas share this depth and the night gets one less, 39, so a change here moves
    /// the three together.
    /// </summary>
    private const int InterfaceDepth = 40;
    /// <summary>
    /// The list area runs from x 86 to 262 and from y 44 to 148 on the page. Y counts downwards
    /// here and is negated for Put.
    /// </summary>
    private const float ListX = 86;
    private const float ListY = 44;
    private const float ListWidth = 176;
    private const float ListHeight = 104;

    /// <summary>The scroll bar lies on the frame of the door.</summary>
    private const float BarWidth = 12;

    private const float TitleY = 26;
    private const float BumperX = 76;
    /// <summary>
    /// Leaves 2 units below the list, which ends at 44 + 104 = 148.
    /// </summary>
    private const float BumperY = 150;
    private const float BumperWidth = 196;
    private const float ButtonHeight = 18;
    private const float ButtonGap = 4;
    private const float IconSize = 18;
    private const string Tools = "UI/Tools";
    /// <summary>
    /// Helpers add only the last part of a key: "browse" becomes "customLevelSelect.import.browse".
    /// </summary>
    private const string Texts = "customLevelSelect.import.";

    /// <summary>Adds the panel to a scene, in front of its other parts. The scene calls <see cref="LevelImporter.Initialize"/>.</summary>
    public static LevelImporter Make(Transform scene)
    {
        var night = NightPrint.Make(scene, InterfaceDepth - 1);
        var camera = MenuStage.MakeCamera("ImporterCamera", InterfaceDepth, ZVLayer.PauseMenu);
        // MakeCamera gets no parent, so the camera is put under the scene here. The canvas
        // receives the scene as an argument.
        camera.transform.SetParent(scene);
        var canvas = GameplayScene.MakeCanvas("ImporterCanvas", camera, ZVLayer.PauseMenu, scene, InterfaceDepth);
        return GameObject.Assemble(() => MakePanel(canvas.transform, night));
    }

    /// <summary>Makes a line of the list. It is empty at first.</summary>
    public static ImportLevel MakeLine(RectTransform list) =>
        GameObject.Assemble(() =>
        {
            var line = Image.Make(list, "ImportLevel");
            // The line is invisible itself. Its edge and its icon have catchesPointer switched off
            // so that they don't take the pointer from it.
            line.color = Color.clear;
            line.rectTransform.SetSize(height: LevelImporter.ContentHeight);
            var edge = Image.Make(line.transform, "Edge");
            edge.color = Theme.Paper;
            edge.catchesPointer = false;
            edge.rectTransform.PutAcross(0, 0, 1);
            var words = Text.Make(line.transform, "Info", "", TextAnchor.MiddleLeft, Theme.Ink);
            words.rectTransform.Fill(left: 3, bottom: 2);
            // The height is fixed to one line, so a long text must not wrap.
            words.wrap = false;
            var working = Image.Make(line.transform, "Working", Resources.LoadSprite(Tools, "recent"));
            working.rectTransform.Put(TextAnchor.MiddleRight, -4, 0, 11, 11);
            var percent = Text.Make(line.transform, "Progress", "0%", TextAnchor.MiddleRight, Theme.Red);
            // The icon takes the units from 4 to 15 at the right end, so the percentage starts at
            // 18 to stay clear of it.
            percent.rectTransform.Put(TextAnchor.MiddleRight, -18, 0, 30, LevelImporter.ContentHeight);
            working.catchesPointer = false;
            // A new line has no work to show. The component gets both as game objects, by which
            // they can be switched on.
            working.gameObject.SetActive(false);
            percent.gameObject.SetActive(false);
            return line.gameObject.AddComponent<ImportLevel>(level =>
            {
                level.infoText = words;
                level.progressText = percent.gameObject;
                level.progressImage = working.gameObject;
            });
        });

    private static LevelImporter MakePanel(Transform canvas, NightPrint night)
    {
        var root = RectTransform.Make("LevelImporter", canvas).Fill();
        var shade = Image.Make(root, "FadeBackground");
        shade.rectTransform.Fill();
        // Covers the whole root but starts transparent, so nothing is dimmed until the colour
        // changes.
        shade.color = Color.clear;
        var screen = MenuStage.Page(root, "Screen");
        var ambulance = MenuStage.Picture(screen, "Ambulance", Resources.LoadSprite("Menus/browser/importer/0"), 24, 4);
        var importer = root.gameObject.AddComponent<LevelImporter>();
        // The importer's lights are the ambulance picture itself, not a separate object.
        importer.lights = ambulance;
        importer.night = night;
        importer.fadeBackground = shade;
        importer.screenContainer = screen;
        importer.titleText = MenuWords.Make(screen, "Title", BumperX, TitleY, BumperWidth, Theme.Ink);
        MakeList(importer, screen);
        MakeStart(importer, screen);
        MakeUrlField(importer, screen);
        MakeIssues(importer, screen);
        MakeBumper(importer, screen);
        MakeHoverButtons(importer, root);
        // The close button hangs on the root, not on the page, so moving or hiding the page leaves
        // it alone.
        importer.closeButton = IconButton(root, "Close", "left");
        // This is the button's own transform: whatever moves the arrow moves the button.
        importer.closeArrow = importer.closeButton.rectTransform;
        importer.closeArrow.Put(TextAnchor.MiddleLeft, 0, 0, IconSize, IconSize);
        return importer;
    }

    private static void MakeList(LevelImporter importer, Transform screen)
    {
        var view = UI.ScrollView(screen, "List");
        ((RectTransform)view.transform).Put(TextAnchor.UpperLeft, ListX, -ListY, ListWidth + BarWidth, ListHeight);
        // Stacks headings and lines in the order of their objects, so the order in which the
        // headings are made below is the order on the screen.
        view.content.gameObject.AddComponent<VerticalLayoutGroup>(list => list.stretchAcross = true);
        importer.infoScrollView = view;
        importer.infoScrollViewContainer = view.gameObject;
        // Waiting packages come last, so that new ones are added at the end.
        importer.errorsIS = MakeHeading(view.content, "Errors");
        importer.installedIS = MakeHeading(view.content, "Installed");
        importer.toInstallIS = MakeHeading(view.content, "ToInstall");
    }

    private static LevelImporterInfoSection MakeHeading(Transform list, string name)
    {
        var heading = Image.Make(list, name);
        heading.color = Theme.Paper;
        heading.rectTransform.SetSize(height: LevelImporter.ContentHeight);
        var words = Text.Make(heading.transform, "Title", "", TextAnchor.MiddleLeft, Theme.Ink);
        words.rectTransform.Fill(left: 3);
        words.wrap = false;
        words.font = Fonts.Bold;
        return heading.gameObject.AddComponent<LevelImporterInfoSection>(section => section.titleText = words);
    }

    private static void MakeStart(LevelImporter importer, Transform screen)
    {
        var start = Inside(screen, "Start");
        importer.draggableContainer = start.gameObject;
        importer.dropInstructions = Text.Make(start, "Instructions", ZVString.Get(Texts + "drop"), TextAnchor.UpperCenter, Theme.Ink);
        // The text takes y 8 to 48 of the area, just above the first button at 50.
        importer.dropInstructions.rectTransform.Put(TextAnchor.UpperCenter, 0, -8, ListWidth - 16, 40);
        importer.dropInstructions.evenLines = true;
        importer.draggableBrowseButton = WideButton(start, "browse", 50);
        importer.addFromUrlButton = WideButton(start, "addFromURL", 76);
        // Lies under the page and not under the start area, so hiding that area doesn't switch it
        // off.
        importer.dragAndDrop = new GameObject("DropArea", screen).AddComponent<FileDragAndDrop>();
    }

    private static void MakeUrlField(LevelImporter importer, Transform screen)
    {
        var area = Inside(screen, "InsertUrl");
        importer.insertURlContainer = area.gameObject;
        // Enter starts a new line in this field, so the text may hold several lines and is sent
        // with the button below.
        importer.urlInput = UI.Field(area, "Url", placeholder: ZVString.Get(Texts + "urlPlaceholder"), lines: LineType.MultiLineNewline);
        importer.urlInput.rectTransform.Put(TextAnchor.UpperCenter, 0, -6, ListWidth - 12, 64);
        importer.addButton = WideButton(area, "addButton", 76);
    }

    private static void MakeIssues(LevelImporter importer, Transform screen)
    {
        var area = Inside(screen, "Issues");
        importer.issuesContainer = area.gameObject;
        importer.issuesLevelText = Text.Make(area, "Level", "", TextAnchor.UpperLeft, Theme.Ink);
        importer.issuesLevelText.rectTransform.Put(TextAnchor.UpperLeft, 4, -2, ListWidth - 8, 26);
        importer.issuesErrorText = Text.Make(area, "Errors", "", TextAnchor.UpperLeft, Theme.Ink);
        // Starts below the level's text, which ends at 28, and is 104 - 32 = 72 high, so it ends
        // at 102, 2 units above the bottom.
        importer.issuesErrorText.rectTransform.Put(TextAnchor.UpperLeft, 4, -30, ListWidth - 8, ListHeight - 32);
    }

    private static void MakeBumper(LevelImporter importer, Transform screen)
    {
        var bumper = RectTransform.Make("TopButtons", screen).Put(TextAnchor.UpperLeft, BumperX, -BumperY, BumperWidth, ButtonHeight);
        bumper.gameObject.AddComponent<HorizontalLayoutGroup>(row =>
        {
            row.spacing = ButtonGap;
            row.childAlignment = TextAnchor.MiddleCenter;
        });
        // Make is the local function below, not the public one. The order of these calls is the
        // order in the row.
        importer.insertUrl = Make("addFromURL");
        importer.browseButton = Make("browse");
        importer.installButton = Make("install");
        // This one changes its text, and the longer one must fit.
        importer.stopButton = Make("stopping");
        // Finds the label even if it is inactive. This relies on UI.ToolButton giving the button a
        // Text.
        importer.stopButtonLabel = importer.stopButton.GetComponentInChildren<Text>(includeInactive: true)!;
        importer.startOverButton = Make("startOver");
        importer.backToLevelsInstalledButton = Make("back");

        Button Make(string key) => UI.ToolButton(bumper, ZVString.Get(Texts + key));
    }

    private static void MakeHoverButtons(LevelImporter importer, Transform root)
    {
        var store = RectTransform.Make("HoverButtons", root);
        // The three buttons exist once, as MakeLine gives a line none of its own. If one is moved
        // onto a line, it must leave before that line is destroyed, or it goes with it.
        importer.toggleButtonsDefaultParent = store;
        importer.removeButton = IconButton(store, "Remove", "close");
        importer.checkIssuesButton = IconButton(store, "CheckIssues", "info");
        importer.clearButton = IconButton(store, "Clear", "close");
        // They get the same place at the right end, so two of them on one parent overlap unless
        // one is moved.
        foreach (var button in new[] { importer.removeButton, importer.checkIssuesButton, importer.clearButton })
            button.rectTransform.Put(TextAnchor.MiddleRight, 0, 0, IconSize, IconSize);
    }

    /// <summary>
    /// Start, link field and issues get the same rectangle as the list, without its bar. Two of
    /// them shown at once would cover each other.
    /// </summary>
    private static RectTransform Inside(Transform screen, string name) =>
        RectTransform.Make(name, screen).Put(TextAnchor.UpperLeft, ListX, -ListY, ListWidth, ListHeight);

    /// <summary>
    /// The distance y counts down from the top of the parent, so 76 is passed on as -76.
    /// </summary>
    private static Button WideButton(Transform parent, string key, float y)
    {
        var button = UI.Button(parent, ZVString.Get(Texts + key));
        button.rectTransform.Put(TextAnchor.UpperCenter, 0, -y, 110, UI.ButtonHeight);
        return button;
    }

    private static Button IconButton(Transform parent, string name, string icon) =>
        UI.ToolButton(parent, name, Resources.LoadSprite(Tools, icon));
}
