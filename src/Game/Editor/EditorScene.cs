/*
 * Builds the level editor's objects in one pass and stores them in the fields of scnEditor,
 * through which the rest of the editor reaches them. Build makes the canvas and its panels first,
 * then has the helpers fill the file strip, the tabs and the timeline tools, each of which needs
 * parents that were made before. It gives the strip, the lower panel and the left panel no place
 * of their own. Arrange does that from the present heights, so it has to run once the editor has
 * its model, and again after a height changes or the inspector expands.
 */
namespace Zomvara;

/// <summary>Builds the scene of the level editor and keeps its panels in their places.</summary>
public static class EditorScene
{
    internal static void Register() => Scenes.Register(GC.SceneLevelEditor, static () => Build());

    /// <summary>Fits the panels to the heights of timeline and inspector, which the author can change.</summary>
    internal static void Arrange(scnEditor editor)
    {
        // The lower panel holds the grid, the ruler and the scroll bar, so its height is their
        // sum.
        var below = editor.model.grid.height + EditorLook.RulerHeight + EditorLook.ScrollBarHeight;
        // Heights count from the bottom of the screen. With 118 for the lower panel and 20 for the
        // strip, the left panel ends at 138, or at 0 when it is expanded and reaches all the way
        // down.
        var underInspector = editor.leftPanelIsExpanded ? 0 : below + EditorLook.StripHeight;
        // These two values decide all that follows, so nothing is laid out again while both are
        // the same. A new input to the layout has to be compared here too, or its change would go
        // unnoticed.
        if (editor.bottomPanel.height == below && editor.leftPanel.offsetMin.Y == underInspector)
            return;
        editor.bottomPanel.PutAcross(0, 0, below);
        editor.strip.PutAcross(0, below, EditorLook.StripHeight);
        // Put pins the panel to the upper left corner with no height. Moving the lower anchor to
        // the bottom then stretches it, and the offset sets its lower end. Put has to come first,
        // as it would undo both.
        editor.leftPanel.Put(TextAnchor.UpperLeft, 0, 0, EditorLook.InspectorWidth, 0);
        editor.leftPanel.anchorMin = new(0, 0);
        editor.leftPanel.offsetMin = new(0, underInspector);
    }

    /// <summary>
    /// What is made later under the same parent lies over what was made earlier. So the wall comes
    /// first, popups and dialog come after the panels, and the fade covers them all.
    /// </summary>
    private static void Build() =>
        GameObject.Assemble(static () =>
        {
            var manager = new GameObject("GameManager").AddComponent<scrGameManager>();
            manager.parentContainer = new GameObject("ParentContainer").transform;
            new GameObject("Listener").AddComponent<AudioListener>();
            var editor = new GameObject(GC.SceneLevelEditor).AddComponent<scnEditor>();
            editor.canvas = Canvas.Make("Canvas", editor.transform);
            var screen = editor.canvas.rectTransform;
            Image.Make(screen, "Wall", Resources.LoadSprite("Menus/editor/wall/0"), ImageType.Tiled).rectTransform.Fill();
            editor.view = PreviewView.Make(screen);
            Crosshair.Make(editor.view);
            ViewTools.Make(screen);
            AboutEditor.Make(screen);
            TranslationTools.Make(screen);

            // The lower panel hides the lower ends of the tabs.
            editor.strip = Panel(screen, "Strip", Theme.Plum);
            editor.bottomPanel = EditorLook.Block(screen, "BottomPanel", Theme.Ink).rectTransform;
            // Comes after the lower panel, so that it covers that panel's left part when it
            // expands to the bottom.
            editor.leftPanel = Panel(screen, "LeftPanel", Theme.Paper);
            editor.timelineScript = Timeline.Make(editor.bottomPanel);
            editor.inspectorPanelManager = ZVInspectorPanelManager.Make(editor.leftPanel);
            BuildFileStrip(editor);
            BuildTabs(editor);
            BuildTools(editor);

            EventTooltip.Make(screen);
            editor.tutorial = EditorTutorial.Make(editor);
            editor.conditionalsPreview = ZVLevelEditor.ConditionalsPreview.Make(screen);
            editor.popups = EditorPopups.Make(screen);
            editor.settingsMenu = BuildSettings(editor.transform);
            editor.dialog = ZVDialog.MakeIn(screen);
            editor.fadeTransitionImage = EditorLook.Block(screen, "Fade", Color.black);
            editor.fadeTransitionImage.rectTransform.Fill();
            // The fade fills the whole screen above everything else on the canvas. If it caught
            // the pointer, nothing below could be clicked.
            editor.fadeTransitionImage.catchesPointer = false;
            return editor;
        });

    private static RectTransform Panel(Transform parent, string name, Color color)
    {
        var panel = EditorLook.Block(parent, name, color);
        // A line one unit high along the upper edge. It is the panel's first child, so what is
        // added later can cover it.
        EditorLook.Block(panel.transform, "Edge", Theme.Ink).rectTransform.PutAcross(1, 0, 1);
        return panel.rectTransform;
    }

    /// <summary>
    /// The menu hangs on the editor's own transform instead of the canvas, and has a camera that
    /// draws just the layer of the pause menu. Objects of the menu on another layer wouldn't be
    /// seen through it.
    /// </summary>
    private static PauseMenu BuildSettings(Transform scene)
    {
        var menu = new GameObject("SettingsMenu", scene).AddComponent<PauseMenu>();
        menu.firstModeName = PauseModeName.EditorSettings;
        menu.pauseMenuCamera = new GameObject("SettingsCamera", scene)
        {
            transform = { localPosition = new(scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, -200) },
        }.AddComponent<Camera>();
        menu.pauseMenuCamera.layerMask = 1u << ZVLayer.PauseMenu;
        menu.pauseMenuCamera.backgroundColor = EditorLook.Wall;
        // Above the cameras of the level in the preview. Otherwise its curtain would catch the clicks.
        menu.pauseMenuCamera.depth = 30;
        // The camera starts switched off, so the menu doesn't cover the editor before it is
        // opened.
        menu.pauseMenuCamera.enabled = false;
        return menu;
    }

    /// <summary>The name of the level, with the tools for the whole file.</summary>
    private static void BuildFileStrip(scnEditor editor)
    {
        var strip = EditorLook.Block(editor.leftPanel, "FileStrip", Theme.Plum).rectTransform;
        strip.PutAcross(1, 0, EditorLook.FileStripHeight);
        editor.levelTitle = Text.Make(strip, "LevelTitle", "", TextAnchor.MiddleLeft, Theme.Paper);
        editor.levelTitle.font = Fonts.Bold;
        editor.levelTitle.wrap = false;
        // Level names are free text, so markup in them is shown as it was typed.
        editor.levelTitle.richText = false;
        editor.levelTitle.shorten = true;
        // The margins keep the name clear of the menu button on the left and the three tools on
        // the right.
        editor.levelTitle.rectTransform.Fill(24, 0, 71);
        editor.unsavedMark = Text.Make(editor.levelTitle.transform, "Unsaved", "*", TextAnchor.MiddleLeft, Theme.Yellow);
        editor.unsavedMark.font = Fonts.Bold;
        // The action reads menuButton when it is clicked, not here, where the field is still being
        // assigned.
        editor.menuButton = EditorLook.Tool(
            strip,
            "menu",
            3,
            -2,
            () => editor.popups.Get<EditorMenu>().Show(editor.menuButton.rectTransform)
        );
        editor.undoButtons =
        [
            EditorLook.Tool(strip, "undo", -41, -2, () => editor.commands.Run("undo"), TextAnchor.UpperRight),
            EditorLook.Tool(strip, "redo", -22, -2, () => editor.commands.Run("redo"), TextAnchor.UpperRight),
        ];
        EditorLook.Tool(strip, "save", -3, -2, () => editor.commands.Run("save"), TextAnchor.UpperRight);
    }

    private static void BuildTabs(scnEditor editor)
    {
        var panels = RectTransform.Make("TabPanels", editor.bottomPanel);
        // Both anchors lie on the left edge, one at the bottom and one at the top, so the panels
        // follow the height of the lower panel whenever Arrange changes it. The offsets leave one
        // unit free above them.
        panels.anchorMin = new(0, 0);
        panels.anchorMax = new(0, 1);
        panels.pivot = new(0, 0);
        panels.offsetMin = new(0, 0);
        panels.offsetMax = new(EditorLook.SidePanelWidth - 1, -1);
        editor.tabPanels = panels;
        editor.tabSections =
        [
            TabSection.Make<TabSection_Song>(editor.strip, panels),
            TabSection.Make<TabSection_Rows>(editor.strip, panels),
            TabSection.Make<TabSection_Actions>(editor.strip, panels),
            TabSection.Make<TabSection_Rooms>(editor.strip, panels),
            TabSection.Make<TabSection_Sprites>(editor.strip, panels),
            TabSection.Make<TabSection_Windows>(editor.strip, panels),
        ];
    }

    /// <summary>
    /// Needs the strip, and also tabPanels, which BuildTabs sets. The transport bar comes first
    /// because its snapX places the snap button and the field.
    /// </summary>
    private static void BuildTools(scnEditor editor)
    {
        editor.transport = TransportBar.Make(editor.strip);
        var snap = UI.ToolButton(editor.strip, "1/4");
        snap.rectTransform.Put(TextAnchor.UpperLeft, editor.transport.snapX, -2, 36, 18);
        snap.canBeSelected = false;
        snap.gameObject.AddComponent<SnapButtonEventTrigger>();
        ToolHint.Add(snap.gameObject, "snap");
        // The label is kept so that the editor can change its words. The cast fails at once if the
        // button's words aren't a Text.
        editor.snapLabel = (Text)snap.words!;
        // Moves the label's left end 12 units to the right, to make room for the icon.
        editor.snapLabel.rectTransform.offsetMin += new System.Numerics.Vector2(12, 0);
        var icon = Image.Make(snap.transform, "Icon", Resources.LoadSprite("UI/Tools", "snap"));
        icon.rectTransform.Put(TextAnchor.MiddleLeft, 3, 1, icon.sprite!.width, icon.sprite.height);
        // Clicks on the icon go through to the button below it.
        icon.catchesPointer = false;
        editor.freeTimeField = UI.Field(editor.strip, "FreeTime");
        // The field lies on the snap button, right of the icon: the button covers snapX to snapX +
        // 36, the field snapX + 13 to snapX + 35. It is made after the button and so lies above
        // it.
        editor.freeTimeField.rectTransform.Put(TextAnchor.UpperLeft, editor.transport.snapX + 13, -3, 22, 15);
        editor.freeTimeField.textArea.Fill(2, 1, 2, 1);
        editor.freeTimeField.contentType = ContentType.Integer;
        editor.freeTimeField.characterLimit = 4;
        editor.freeTimeField.onEndEdit = editor.UpdateFreetimeSnapValue;
        TimelineTools.Make(editor.strip, editor.tabPanels);
    }
}
