/*
 * Puts the level browser together in code. Register hands Build to the scene list under the
 * scene's name, and Build creates the scnCLS component and fills its fields with the parts that
 * the helper methods return. The order of the steps matters in two ways: parts made later on the
 * canvas lie in front of earlier ones, and some helpers use fields that earlier steps have set.
 * The browsing itself is left to the components; here they only get their references and starting
 * state.
 */
namespace Zomvara;

/// <summary>Builds the scene of the browser of levels: a hall with a big wheel full of beds, and a television.</summary>
public static class BrowserScene
{
    /// <summary>At the entrance, the wheel stands further left.</summary>
    public const float WheelXBesideWard = -60;

    private const string Pictures = "Menus/browser/";
    private const float SearchHeight = 38;
    private const string WardMusic = "sndLounge";
    private static readonly Color wall = Color.Rgb(0xFFD0A3);

    internal static void Register() => Scenes.Register(GC.SceneCustomLevelSelect, static () => Build());

    private static void Build()
    {
        var browser = MenuStage.Make<scnCLS>(GC.SceneCustomLevelSelect, wall);
        MenuStage.Layer(new GameObject("World").transform, "browser/hall", 0, MenuStage.Height, 0);
        // The clock of the decorations listens to the song that is played here.
        browser.previewSongPlayer = new GameObject("PreviewSong", browser.transform).AddComponent<PreviewSongPlayer>();
        browser.previewSongPlayer.gameObject.AddComponent<BpmAnimationManager>();
        var canvas = MenuStage.MakeCanvas(browser);
        // Made first, so that it lies behind the rest of the canvas and gets only the clicks that
        // nothing in front has caught.
        Cover(canvas.transform, "Beside", Color.clear, catchesPointer: true)
            .gameObject.AddComponent<MenuTarget>(target => target.onClick = browser.ClickBeside);
        // Has to come before the carousel, which takes the picture and puts its list of levels in
        // front of it.
        var wheel = MenuStage.Picture(canvas.transform, "Wheel", Resources.LoadSprite(Pictures + "wheel/0"), WheelXBesideWard, 0);
        browser.ward = MakeWard(canvas);
        browser.carousel = MakeCarousel(canvas.transform, wheel);
        browser.detail = LevelDetailBuilder.Make(canvas.transform);
        // Needs both browser.ward and browser.detail, so it can't move above them.
        MakeNoise(browser);
        browser.search = MakeSearch(canvas.transform);
        browser.infoPanel = KeyInfoPanel.Make(
            canvas.transform,
            ("customLevelSelect.helpPanel.select", ZVInputAction.Main, Key.Space),
            ("customLevelSelect.helpPanel.results", ZVInputAction.None, Key.Return),
            ("customLevelSelect.helpPanel.search", ZVInputAction.None, Key.S),
            ("customLevelSelect.helpPanel.import", ZVInputAction.None, Key.I),
            ("customLevelSelect.helpPanel.fullscreen", ZVInputAction.None, Key.F),
            ("customLevelSelect.helpPanel.back", ZVInputAction.Cancel, Key.Escape)
        );
        browser.infoPanel.usesWorkshopPanel = true;
        // Works on the hints that the panel holds by now, so it must follow the making of
        // infoPanel.
        CatchClicksOnHints(browser);
        // Lies over the parts made so far and can keep clicks from them, although it is clear.
        browser.raycastBlocker = Cover(canvas.transform, "RaycastBlocker", Color.clear, catchesPointer: true);
        // In front of even the blocker, but it lets the pointer through, so that it only darkens
        // the picture.
        browser.fadeTransitionImage = Cover(canvas.transform, "Fade", Color.black, catchesPointer: false);
        // The importer and the dialog hang from the browser, not from this canvas, so they aren't
        // siblings of the two covers.
        browser.importer = LevelImporterPanel.Make(browser.transform);
        browser.dialog = ZVDialog.Make(browser.transform);
    }

    /// <summary>A click on a hint presses its key. The strip around the hints catches clicks that miss, or they would leave the library.</summary>
    private static void CatchClicksOnHints(scnCLS browser)
    {
        var hints = browser.infoPanel.shortcutsPanel.rect.gameObject;
        hints.GetComponent<Image>()!.catchesPointer = browser.infoPanel.workshopPanelBackground.catchesPointer = true;
        // Hints that are hidden at the moment are included, so that they can be clicked once they
        // appear.
        foreach (var hint in hints.GetComponentsInChildren<KeyHelper>(includeInactive: true))
        {
            // Read once, now: a hint needs at least one button, and a later change of its key
            // wouldn't reach the click.
            var key = hint.buttons[0].keyCode;
            hint.text.catchesPointer = true;
            hint.gameObject.AddComponent<MenuTarget>(target =>
            {
                target.onClick = () =>
                {
                    // Both halves of the key press are sent, or the key would count as held down
                    // after the click.
                    InputFeed.KeyDown(key);
                    InputFeed.KeyUp(key);
                };
                // The next hint may have the same place.
                target.secondsUntilNextClick = EventSystem.DoubleClickSeconds;
            });
        }
    }

    /// <summary>
    /// Makes an image that fills the canvas. Whether it takes clicks depends on catchesPointer and
    /// not on its colour, so a clear one can block.
    /// </summary>
    private static Image Cover(Transform canvas, string name, Color color, bool catchesPointer)
    {
        var cover = Image.Make(canvas, name);
        cover.rectTransform.Fill();
        cover.color = color;
        cover.catchesPointer = catchesPointer;
        return cover;
    }

    private static BrowserWard MakeWard(Canvas canvas)
    {
        var options = RectTransform.Make("Ward", canvas.transform).Put(TextAnchor.UpperLeft, 0, 0, 180, MenuStage.Height);
        return options.gameObject.AddComponent<BrowserWard>(ward =>
        {
            ward.optionsContainer = options;
            ward.sign = LEDSign.Make(canvas);
            // The middle of the lower edge belongs to the hints.
            ward.sign.rect.anchorMin = ward.sign.rect.anchorMax = ward.sign.rect.pivot = default;
            ward.music = AddSource(options.gameObject, WardMusic, MixerPath.MenuMusic);
        });
    }

    /// <summary>
    /// Makes a looping source that is silent at volume 0 and isn't started here; whoever uses it
    /// has to raise the volume. Without an AudioManager it is still made, but has no clip.
    /// </summary>
    private static AudioSource AddSource(GameObject owner, string clip, string group) =>
        owner.AddComponent<AudioSource>(source =>
        {
            source.clip = AudioManager.Instance?.FindOrLoadAudioClip(clip);
            source.outputGroup = ZVUtils.GetMixerGroup(group);
            source.loop = true;
            source.volume = 0;
        });

    private static LevelCarousel MakeCarousel(Transform canvas, Image wheel)
    {
        var list = RectTransform.Make("Levels", canvas).Fill();
        var bar = UI.Scrollbar(canvas, "Scrollbar");
        ((RectTransform)bar.transform).Put(TextAnchor.MiddleLeft, 0, 0, 11, 120);
        return list.gameObject.AddComponent<LevelCarousel>(carousel =>
        {
            carousel.wheel = wheel;
            carousel.scrollbar = bar;
            // The scrollbar starts invisible and lets the pointer through, so that it doesn't take
            // clicks while nobody can see it. The carousel gets the group to change both.
            carousel.scrollbarGroup = bar.gameObject.AddComponent<CanvasGroup>(static group =>
            {
                group.alpha = 0;
                group.blocksPointer = false;
            });
        });
    }

    /// <summary>
    /// Hangs the noise picture beside the ward page, in the same parent, so that hiding the page
    /// doesn't hide the noise. The title and description go into the page itself and disappear with
    /// it.
    /// </summary>
    private static void MakeNoise(scnCLS browser)
    {
        var noise = MenuStage.Picture(
            browser.detail.contents[DetailContent.Ward].parent!,
            "StaticNoise",
            Resources.LoadSprite(Pictures + "staticNoise/0"),
            0,
            0
        );
        noise.gameObject.SetActive(false);
        browser.staticNoise = noise;
        // The source sits on the browser's object, so switching the picture off doesn't stop the
        // sound.
        browser.staticNoiseSource = AddSource(browser.gameObject, "sndLibraryStatic", MixerPath.CustomLevelSelect);
        var ward = browser.detail.contents[DetailContent.Ward];
        browser.ward.detailTitle = MenuWords.Make(ward, "Title", 6, 14, 120, Theme.Yellow);
        browser.ward.detailDescription = MenuWords.Make(ward, "Description", 6, 34, 120, Theme.Paper, TextAnchor.UpperCenter, height: 70);
    }

    private static LevelSearch MakeSearch(Transform canvas)
    {
        var bar = UI.Panel(canvas, "SearchBar", "panel_flat");
        // Heights count upwards from the top edge, so 38 + 6 = 44 puts the bar's lower edge 6
        // above the screen: it starts out of sight.
        bar.rectTransform.Put(TextAnchor.UpperLeft, 4, SearchHeight + 6, 180, SearchHeight);
        // Leaves a margin of 2 around the field at the sides: it spans 40 to 162, and the field 42
        // to 160.
        var border = Image.Make(bar.transform, "Border", Theme.Frame("field_normal"), ImageType.Sliced);
        border.rectTransform.Put(TextAnchor.UpperLeft, 40, -4, 122, 19);
        // Clicks on the frame go through to the bar behind it.
        border.catchesPointer = false;
        var ear = MenuStage.Picture(bar.transform, "Ear", Resources.LoadSprite(Pictures + "ear/0"), 3, 0);
        var field = UI.Field(bar.transform, "Search", placeholder: ZVString.Get("customLevelSelect.searchMode"));
        field.rectTransform.Put(TextAnchor.UpperLeft, 42, -6, 118, UI.FieldHeight);
        var close = UI.ToolButton(bar.transform, "Close", Resources.LoadSprite("UI/Tools", "close"));
        close.rectTransform.Put(TextAnchor.UpperRight, -2, -3, 16, 18);
        return bar.gameObject.AddComponent<LevelSearch>(search =>
        {
            search.searchBar = bar.rectTransform;
            search.searchBarInputField = field;
            search.closeButton = close;
            // The bar itself is a button, for clicks that hit neither the field nor the close
            // button.
            search.backgroundButton = bar.gameObject.AddComponent<Button>();
            search.exteriorBorder = border;
            search.levelsFoundText = MenuWords.Make(bar.transform, "Found", 42, 25, 130, Theme.Plum, TextAnchor.MiddleLeft);
            search.searchingIcon = ear;
        });
    }
}
