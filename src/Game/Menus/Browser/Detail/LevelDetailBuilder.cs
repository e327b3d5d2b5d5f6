/*
 * Puts together the object tree of the television for level details and hands its parts to the
 * components that run it. Make builds from back to front, because later siblings lie over earlier
 * ones: ticket, tablet, screen with one area per content, selector frame, menus, error list, and
 * last the tablet's picture and the cat. The steps pass things on through fields of LevelDetail,
 * so their order matters: the ticket step creates detail.speed, the selector must exist before the
 * rows that refer to it, and the description before the rows below it.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Builds the television with its menus. Places are counted from its upper left corner.</summary>
public static class LevelDetailBuilder
{
    /// <summary>
    /// Folder of the browser's pictures. Picture appends "/0" to load a first frame, while the sick
    /// patient's animation loads the whole sheet.
    /// </summary>
    private const string Pictures = "Menus/browser/";
    private const string Texts = "customLevelSelect.";

    // The middle of the television lies on the places of LevelDetail.
    private const float Width = 154;
    private const float Height = 141;

    /// <summary>
    /// Place of the screen within the tablet, with y counted downwards. Area turns the sign, since
    /// Put counts upwards.
    /// </summary>
    private const float ScreenX = 11;
    private const float ScreenY = 11;
    private const float ScreenWidth = 132;
    private const float ScreenHeight = 112;
    /// <summary>
    /// Taller than the screen's 112, so that long menus have room. The ClipRect of the parent cuts
    /// off what lies beyond.
    /// </summary>
    private const float ContentHeight = 300;

    // The rows of a menu begin below picture and author.
    private const float OptionsY = 91;
    /// <summary>
    /// The window of the rows reaches from 91 to 179, beyond the screen's 112. While the content
    /// stands at 0, a strip of 21 is visible.
    /// </summary>
    private const float OptionsHeight = 88;
    private const float OptionsX = 6;
    private const float OptionsWidth = 112;
    /// <summary>
    /// Rows start this far inside their parent, which leaves room for the selector frame. MakeMenu
    /// subtracts it again to centre its rows.
    /// </summary>
    private const float RowX = 3;
    private const float StartWordsX = 25;
    private const float StartWordsWidth = 62;
    private const float RowWidth = 102;
    private const float RowHeight = 18;
    /// <summary>
    /// The frame stands out this far on all four sides of a row: 106 by 22 around 102 by 18.
    /// </summary>
    private const float SelectorMargin = 2;
    private const float PageHeight = 85;
    private const float PageMargin = 3;
    private const float TextLineSpacing = 0.77f;
    /// <summary>
    /// Upper edges of the rows, indexed by their place in the menu and negative because y grows
    /// upwards. Place 0 is the description. A row is 18 high, so the one at -23 ends at -41, just
    /// above the next at -43.
    /// </summary>
    private static readonly float[] rowPlaces = [0, -23, -43, -66, -87, -108];
    /// <summary>
    /// Its length also limits how many rows PlaceFirstRows moves. Rows from place 3 on keep their
    /// places from the longer table.
    /// </summary>
    private static readonly float[] rowPlacesWithoutDescription = [0, -9, -35];

    /// <summary>Without a description, the first two rows below the picture take its place.</summary>
    internal static void PlaceFirstRows(LevelDetail detail)
    {
        // Needs the description and playableOptions, so it can run only after Make has filled
        // them.
        var places = detail.description.canExpandDescription ? rowPlaces : rowPlacesWithoutDescription;
        // Starts at 1 because entry 0 is the description itself. The start and speed rows are
        // shared with steamOptions, so moving them here moves them in both menus.
        for (var row = 1; row < rowPlacesWithoutDescription.Length; row++)
            detail.playableOptions[row].rect.anchoredY = places[row];
    }

    public static LevelDetail Make(Transform canvas) =>
        GameObject.Assemble(() =>
        {
            var pane = RectTransform.Make("LevelDetail", canvas).Put(TextAnchor.MiddleCenter, 0, 0, Width, Height);
            var detail = pane.gameObject.AddComponent<LevelDetail>();
            // Comes before the tablet so that the tablet covers the ticket. It also creates
            // detail.speed, which MakeOptions needs later.
            MakeTicket(detail, pane);
            var tablet = RectTransform.Make("DetailTablet", pane).Put(TextAnchor.UpperLeft, 0, 0, Width, Height);
            // Invisible, but it catches the pointer over the whole television, so a click that
            // hits no row still reaches detail.Click.
            var surface = MenuStage.Block(tablet, "Surface", Color.clear, 0, 0, Width, Height);
            surface.catchesPointer = true;
            surface.gameObject.AddComponent<MenuTarget>(target => target.onClick = detail.Click);
            MenuStage.Picture(tablet, "Background", Picture("detailBackground"), ScreenX, ScreenY);
            var screen = Area(tablet, "Screen", ScreenX, ScreenY, ScreenWidth, ScreenHeight);
            // Contents, rows and the error list reach or move beyond the screen. This cuts them at
            // its edge.
            screen.gameObject.AddComponent<ClipRect>();
            // One area for each value of the enum, all at the same place. The methods below look
            // theirs up by key, so a new value gets its area here without further work.
            foreach (var content in Enum.GetValues<DetailContent>())
                detail.contents[content] = Area(screen, content.ToString(), 0, 0, ScreenWidth, ContentHeight);
            // Made before the menus because their rows store the reference. All of them share this
            // one frame, which LevelDetailOption.Select moves to the chosen row.
            detail.selectorContainer = MakeSelector(detail, screen);
            MakeNotices(detail);
            MakeLevel(detail);
            MakeErrors(detail);
            MakeNoLevels(detail);
            MakeErrorList(detail, screen);
            // Last, because the picture of the television has to lie over the edges of the screen
            // and its contents.
            MakeMascot(detail, pane, tablet, screen);
            return detail;
        });

    /// <summary>Makes a row with a text.</summary>
    public static LevelDetailOption MakeRow(
        Transform parent,
        LevelDetail.DetailOptionName name,
        string words,
        float y,
        RectTransform? selector
    ) =>
        GameObject.Assemble(() =>
        {
            // Here y goes to Put unchanged, so rows further down need negative values, unlike in
            // Area.
            var ground = Image.Make(parent, name.ToString(), Theme.Frame("tool_normal"), ImageType.Sliced);
            ground.rectTransform.Put(TextAnchor.UpperLeft, RowX, y, RowWidth, RowHeight);
            // The words have a container of their own, so that they can fade out for the two
            // answers while the background stays.
            var content = RectTransform.Make("Content", ground.transform).Put(TextAnchor.UpperLeft, 0, 0, RowWidth, RowHeight);
            // Starts 4 from the left and is 8 narrower than the row, which leaves 4 free on both
            // sides.
            var label = MenuWords.Make(content, "Label", 4, 5, RowWidth - 8, Theme.Ink);
            MenuWords.Set(label, words, bold: false);
            return ground.gameObject.AddComponent<LevelDetailOption>(row =>
            {
                row.optionName = name;
                row.backgroundImage = ground;
                row.defaultBackgroundSprite = ground.sprite;
                row.selectedBackgroundSprite = Theme.Frame("tool_pointed");
                row.pressedBackgroundSprite = Theme.Frame("tool_pressed");
                row.contentContainer = content;
                row.contentContainerCanvas = content.gameObject.AddComponent<CanvasGroup>();
                // Both places are equal, so the words stay still when the row is chosen or left.
                row.contentSelectedPos = Vector2.Zero;
                row.contentUnselectedPos = Vector2.Zero;
                row.mainLabel = label;
                // May be null. Select then changes the background and leaves the shared frame
                // where it is.
                row.optionSelector = selector;
                // Counted from the row's upper left corner, since Select hangs the frame into the
                // row before it sets this place. The positive y lifts it above the edge.
                row.selectorPosition = new(-SelectorMargin, SelectorMargin);
                row.selectorSize = new(RowWidth + 2 * SelectorMargin, RowHeight + 2 * SelectorMargin);
                ground.gameObject.AddComponent<MenuTarget>(target =>
                {
                    // The detail is looked up when the pointer acts, not while building, so a row
                    // can be made before ZVBase.cls.detail is available.
                    target.onPointed = () => ZVBase.cls.detail.Point(row);
                    target.onClick = () => ZVBase.cls.detail.Click(row);
                });
            });
        });

    /// <summary>Makes a page of the description. Its text stands on the screen itself.</summary>
    public static LevelDetailOption MakePage(Transform parent, float y)
    {
        // Takes over the wiring of an ordinary row and then replaces its looks. It gets no
        // selector here; MakeDescription gives one to the first page.
        var row = MakeRow(parent, LevelDetail.DetailOptionName.ExpandDescription, "", y, selector: null);
        row.rect.sizeDelta = new(RowWidth, PageHeight);
        // The image stays, since LevelDetailOption writes its sprite on each change, but it can't
        // be seen. With all three sprites null, choosing or pressing a page draws no frame.
        row.backgroundImage.color = Color.clear;
        row.defaultBackgroundSprite = row.selectedBackgroundSprite = row.pressedBackgroundSprite = null;
        row.selectorPosition = new(-PageMargin, 0);
        row.selectorSize = new(RowWidth + 2 * PageMargin, PageHeight);
        // The label of the ordinary row is replaced by a text with the height of a page. It goes
        // into the same container, so it still moves and fades with the row.
        row.mainLabel.gameObject.Destroy();
        row.mainLabel = MakeDescriptionText(row.contentContainer);
        return row;
    }

    /// <summary>
    /// Marks form a column around the middle of the parent, so adding one shifts the others. The
    /// caller has to pass the same count for all marks of a column.
    /// </summary>
    public static Image MakeSquare(Transform parent, int index, int count)
    {
        // Holds for up to 11 marks, as 88 / 8 = 11. With 22 the distance shrinks to 88 / 22 = 4.
        const float UsualDistance = 8;
        // Room for the whole column. Within this method it hides the constant of the same name for
        // the television.
        const float Height = 88;
        // Many pages and links stand closer, so that all of them are on the screen.
        var distance = Math.Min(UsualDistance, Height / count);
        // With 3 marks the places are -8, 0 and 8, with 4 they are -12, -4, 4 and 12. Dividing by
        // 2f keeps the half step of even counts, and rounding puts marks on whole units when the
        // distance is a fraction.
        return MenuStage.Picture(parent, "Square" + index, Picture("square"), 0, MathF.Round((index - (count - 1) / 2f) * distance));
    }

    private static Sprite Picture(string name) => Resources.LoadSprite($"{Pictures}{name}/0");

    /// <summary>
    /// Takes y downwards from the parent's upper edge: 76 becomes an anchored y of -76. Passing a
    /// negative y, as for the cat, places the area above its parent.
    /// </summary>
    private static RectTransform Area(Transform parent, string name, float x, float y, float width, float height) =>
        RectTransform.Make(name, parent).Put(TextAnchor.UpperLeft, x, -y, width, height);

    private static Text Words(
        Transform parent,
        string name,
        float y,
        Color color,
        string words = "",
        bool bold = false,
        float height = MenuWords.LineHeight
    )
    {
        // A block higher than one line begins at its top, so that its first line stays put however
        // many lines the translation has. A single line is centred in its height.
        var text = MenuWords.Make(
            parent,
            name,
            5,
            y,
            ScreenWidth - 10,
            color,
            height > MenuWords.LineHeight ? TextAnchor.UpperCenter : TextAnchor.MiddleCenter,
            height
        );
        MenuWords.Set(text, words, bold: bold);
        return text;
    }

    private static void MakeTicket(LevelDetail detail, Transform pane)
    {
        var slot = Area(pane, "TicketSlot", 116, 2, 1, 1);
        var ticket = UI.Panel(slot, "RankTicket", "panel_flat");
        // The ticket hangs beside the tablet, not in it, so it needs its own target to act like
        // the surface does.
        ticket.gameObject.AddComponent<MenuTarget>(target => target.onClick = detail.Click);
        ticket.rectTransform.Put(TextAnchor.MiddleCenter, 0, -9, 26, 20);
        var letter = Image.Make(ticket.transform, "Letter", Picture("letterA"));
        // The television covers the lower part of the ticket, but no part of the letter.
        letter.rectTransform.anchoredY = 1;
        letter.catchesPointer = false;
        // Only the ticket's fields are set here. MakeSpeed adds the disc and the two signs once
        // the row for the speed exists.
        detail.speed = detail.gameObject.AddComponent<LevelSpeedChoice>(speed =>
        {
            speed.rankTicket = ticket.rectTransform;
            speed.rankTicketImage = ticket;
            speed.rankLetterAnimation = letter.gameObject.AddComponent<SpriteAnimation>();
        });
    }

    private static RectTransform MakeSelector(LevelDetail detail, Transform screen)
    {
        // The size is just a start, as Select sets it anew from the chosen row's selectorSize.
        var frame = RectTransform.Make("Selector", screen).Put(TextAnchor.UpperLeft, 0, 0, RowWidth, RowHeight);
        foreach (var corner in new[] { TextAnchor.UpperLeft, TextAnchor.UpperRight, TextAnchor.LowerLeft, TextAnchor.LowerRight })
        {
            var point = RectTransform.Point(corner);
            // The picture shows the upper left corner.
            var (x, y) = (point.X == 0 ? 1 : -1, point.Y == 1 ? 1 : -1);
            var image = Image.Make(frame, "Corner", Picture("corner"));
            image.catchesPointer = false;
            // Both anchors sit on the corner, so the four pictures follow when the frame changes
            // its size.
            image.rectTransform.anchorMin = image.rectTransform.anchorMax = point;
            // All four keep the upper left pivot, and the scale mirrors them around it. At the
            // lower right the scale is (-1, -1), so the picture reaches left and up, into the
            // frame.
            image.rectTransform.pivot = new(0, 1);
            image.rectTransform.anchoredPosition = default;
            image.rectTransform.localScale = new(x, y, 1);
            // Moves the corner one unit inwards and back, for the lower right one to (-1, 1). The
            // zero of the second movement is the corner itself because of the anchors.
            detail.selectorFrameCorners.Add(
                image.gameObject.AddComponent<BpmMovementAnimation>(a =>
                    a.movements = [new(Ease.OutQuad, new(x, -y), 0.3f, snapping: true), new(Ease.InQuad, default, 0.7f, snapping: true)]
                )
            );
        }
        // Select moves and sizes the frame but doesn't switch it on, so showing it is a separate
        // step.
        frame.gameObject.SetActive(false);
        return frame;
    }

    private static void MakeNotices(LevelDetail detail)
    {
        Words(detail.contents[DetailContent.Loading], "Loading", 48, Theme.Yellow, ZVString.Get(Texts + "loading"), bold: true);
        var unopened = detail.contents[DetailContent.NeverSelected];
        CustomLevelSyringe.MakeTag(unopened, 51, 22);
        // Kept on the detail, unlike the other notices, whose texts are set once here.
        detail.neverSelectedText = Words(unopened, "Words", 50, Theme.Paper, ZVString.Get(Texts + "pressToOpen"), height: 56);
        var search = detail.contents[DetailContent.Search];
        Words(search, "Title", 20, Theme.Yellow, ZVString.Get(Texts + "searchMode"), bold: true);
        Words(search, "Words", 42, Theme.Paper, ZVString.Get(Texts + "searchInstructions"), height: 60);
    }

    private static void MakeLevel(LevelDetail detail)
    {
        var level = detail.contents[DetailContent.Level];
        var preview = Area(level, "Preview", 6, 5, 120, 68);
        // Cuts the picture of the level to 120 by 68, whatever its own size.
        preview.gameObject.AddComponent<ClipRect>();
        detail.previewImage = RawImage.Make(preview, "Picture");
        detail.previewImage.catchesPointer = false;
        // Fills the preview and lies over the picture, transparent at first. LevelLaunch receives
        // it as previewCover.
        var cover = Image.Make(preview, "Cover");
        cover.rectTransform.Fill();
        cover.color = Color.clear;
        cover.catchesPointer = false;
        detail.difficultySign = MenuStage.Picture(level, "Difficulty", Resources.LoadSprite("UI/Difficulty", "Easy_normal"), 93, 50);

        detail.authorContainer = MakeAuthor(level, out detail.authorNameText);
        // Has the same place and size as the author's line. Each of the two has a CanvasGroup, so
        // one can fade out while the other fades in.
        var warning = Area(level, "SeizureWarning", 7, 76, 118, 14);
        detail.seizureWarningContainer = warning.gameObject.AddComponent<CanvasGroup>();
        MenuStage.Picture(warning, "Icon", Tool("warning"), 0, 1);
        MenuWords.Set(
            MenuWords.Make(warning, "Words", 14, 3, 100, Theme.Yellow, TextAnchor.MiddleLeft),
            ZVString.Get(Texts + "seizureWarning")
        );
        // The three signs hang in the author's container and therefore fade together with the
        // name.
        detail.onePlayerSign = MenuStage.Picture(detail.authorContainer.transform, "OnePlayer", Tool("players1"), 83, 1);
        detail.twoPlayersSign = MenuStage.Picture(detail.authorContainer.transform, "TwoPlayers", Tool("players2"), 94, 1);
        detail.levelSource = MenuStage.Picture(detail.authorContainer.transform, "Source", Tool("folder"), 107, 1);

        var options = Area(level, "Options", OptionsX, OptionsY, OptionsWidth, OptionsHeight);
        options.gameObject.AddComponent<ClipRect>();
        // The long strip that carries all rows. It can move behind the 88 high window of its
        // parent, which does the cutting.
        detail.playableDetailOptionsRect = Area(options, "Rows", 0, 0, OptionsWidth, ContentHeight);
        // Right of the rows, at 6 + 112 = 118, and halfway down their window: 91 + 44 - 2 = 133,
        // where the 2 is about half of its own height of 5.
        detail.squareContainer = Area(level, "Squares", OptionsX + OptionsWidth, OptionsY + OptionsHeight / 2 - 2, 5, 5);
        detail.squareContainer.gameObject.SetActive(false);
        // Has to come before MakeOptions, which hangs its rows into the description's rect and
        // puts the description's row first in both menus.
        MakeDescription(detail);
        MakeOptions(detail, cover, preview);
    }

    /// <summary>
    /// The signs for the dark screen. Ink loads the same kind of signs, partly with equal names,
    /// for the light rows.
    /// </summary>
    private static Sprite Tool(string name) => Resources.LoadSprite("UI/ToolsDark", name);

    private static CanvasGroup MakeAuthor(Transform level, out Text name)
    {
        var author = Area(level, "Author", 7, 76, 118, 14);
        // Without wrapping, a long name runs on in one line past this room, and the ClipRect cuts
        // it instead of letting it cover the signs to its right.
        var room = Area(author, "Name", 0, 0, LevelDetail.LevelDetailAuthorMaxWidth, 14);
        room.gameObject.AddComponent<ClipRect>();
        name = MenuWords.Make(room, "Words", 0, 3, LevelDetail.LevelDetailAuthorMaxWidth, Theme.Paper, TextAnchor.MiddleLeft);
        name.wrap = false;
        return author.gameObject.AddComponent<CanvasGroup>();
    }

    private static Text MakeDescriptionText(Transform parent)
    {
        var text = Text.Make(parent, "Description", "", TextAnchor.UpperLeft, Color.Rgb(0xD6F5DC));
        text.lineSpacing = TextLineSpacing;
        text.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, RowWidth, PageHeight);
        return text;
    }

    private static void MakeDescription(LevelDetail detail)
    {
        var rows = detail.playableDetailOptionsRect;
        var page = MakePage(rows, 0);
        // MakePage leaves the selector out, so the first page gets the shared frame here.
        page.optionSelector = detail.selectorContainer;
        // Replaces the page's height of 85, as the folded description is lower. The width stays
        // 102 + 2 * 3 = 108.
        page.selectorSize = page.selectorSize with { Y = 21 };
        var container = page.contentContainer;
        // Folding works by cutting: the text keeps the height of a page, and this lower container
        // shows its first lines.
        container.sizeDelta = new(RowWidth, LevelDescription.FoldedTextHeight);
        container.gameObject.AddComponent<ClipRect>();
        detail.description = detail.gameObject.AddComponent<LevelDescription>(description =>
        {
            description.descriptionOption = page;
            description.descriptionContainer = container;
            description.descriptionText = page.mainLabel;
            // A height of 1 is enough, since children are placed from the upper left corner and
            // aren't cut here.
            description.expandedDescriptionContainer = Area(rows, "Pages", 0, 0, OptionsWidth, 1);
            description.expandedDescriptionContainer.gameObject.SetActive(false);
            // Starts at the same height as the description. Its rows begin further down by their
            // own places, so moving this one rect moves them all together.
            description.optionsBelowDescriptionRect = Area(rows, "Below", 0, 0, OptionsWidth, 1);
        });
    }

    private static void MakeOptions(LevelDetail detail, Image cover, RectTransform preview)
    {
        var below = detail.description.optionsBelowDescriptionRect;
        // Made without words, because the label first has to get its narrower place between sign
        // and arrow.
        var start = Row(LevelDetail.DetailOptionName.StartLevel, 1, "");
        // The words stand between the sign for the players and the right arrow.
        MenuWords.Put(start.mainLabel, StartWordsX, 5, StartWordsWidth);
        MenuWords.Set(start.mainLabel, ZVString.Get("common.startLevelButton"), bold: false);
        var speed = Row(LevelDetail.DetailOptionName.LevelSpeed, 2, "");
        MakeSpeed(detail.speed, speed);
        var edit = Row(LevelDetail.DetailOptionName.EditLevel, 3, ZVString.Get(Texts + "editLevel"));
        var folder = Row(LevelDetail.DetailOptionName.ShowInFolder, 4, ZVString.Get(Texts + "showInFolder"));
        var delete = Row(LevelDetail.DetailOptionName.DeleteLevel, 5, ZVString.Get(Texts + "deleteLevel"));
        MakeAnswers(delete);
        // The order has to match rowPlaces, since PlaceFirstRows uses one index for both.
        detail.playableOptions = [detail.description.descriptionOption, start, speed, edit, folder, delete];

        // A second row for the folder, because its place differs: 3 here, where the other menu has
        // the row for editing.
        var steamFolder = Row(LevelDetail.DetailOptionName.ShowInFolder, 3, ZVString.Get(Texts + "showInFolder"));
        // The handheld has no file manager.
        var last = scnBase.isSteamDeck ? 3 : 4;
        // Without the folder's row the two rows move up to places 3 and 4, otherwise they take 4
        // and 5.
        var workshop = Row(LevelDetail.DetailOptionName.ShowInWorkshop, last, ZVString.Get(Texts + "showInWorkshop"));
        var unsubscribe = Row(LevelDetail.DetailOptionName.Unsubscribe, last + 1, ZVString.Get(Texts + "unsubscribe"));
        // Built on the handheld too, but there it is missing from steamOptions and stays off.
        steamFolder.gameObject.SetActive(false);
        detail.steamOptions = scnBase.isSteamDeck
            ? [detail.description.descriptionOption, start, speed, workshop, unsubscribe]
            : [detail.description.descriptionOption, start, speed, steamFolder, workshop, unsubscribe];

        detail.start = detail.gameObject.AddComponent<LevelLaunch>(s =>
        {
            s.startOption = start;
            s.previewCover = cover;
            s.previewContainer = preview;
            // The sets for one and two players differ in the second frame and in the sign of the
            // players.
            s.start1P = new(Theme.Frame("tool_normal"), Theme.Frame("tool_pointed"), Theme.Frame("tool_pressed"), Ink("players1"));
            s.start2P = new(Theme.Frame("tool_normal"), Theme.Frame("tool_on"), Theme.Frame("tool_pressed"), Ink("players2"));
            s.handAnimation = MenuStage.Picture(start.contentContainer, "Players", Ink("players1"), 12, 3);
            s.startLeftArrow = Arrow("left", -44);
            s.startRightArrow = Arrow("right", 45);
        });

        LevelDetailOption Row(LevelDetail.DetailOptionName name, int place, string words) =>
            MakeRow(below, name, words, rowPlaces[place], detail.selectorContainer);

        Image Arrow(string name, float x)
        {
            var arrow = Image.Make(start.contentContainer, name, Ink(name));
            arrow.catchesPointer = false;
            arrow.rectTransform.Put(TextAnchor.MiddleCenter, x, 1, 11, 11);
            return arrow;
        }
    }

    private static Sprite Ink(string name) => Resources.LoadSprite("UI/Tools", name);

    /// <summary>The slider of the speed, from ice to chili. Its two signs come from the chart of the patients.</summary>
    private static void MakeSpeed(LevelSpeedChoice speed, LevelDetailOption row)
    {
        var content = row.contentContainer;
        var track = UI.Panel(content, "Track", "slider_track");
        // Track, disc and signs let the pointer through, so that the row beneath them gets it.
        track.catchesPointer = false;
        track.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, 62, 4);
        var disc = Image.Make(content, "Disc", Theme.Frame("slider_knob"));
        disc.catchesPointer = false;
        disc.rectTransform.Put(TextAnchor.MiddleCenter, 0, 1, 15, 15);
        speed.speedSettingDiscRect = disc.rectTransform;
        // The track is 62 wide and ends 31 from the middle. A 16 wide sign at 42 begins at 34,
        // which leaves a gap of 3.
        speed.speedSettingIce = Sign("Ice", 6, -42);
        speed.speedSettingChilli = Sign("Chilli", 126, 42);

        CLSAnimation Sign(string name, int x, float at)
        {
            var chart = Resources.LoadSprite("Menus/panel/speedIdle/0");
            // Cuts a piece of 16 by 14 out of the chart. The offsets are added to the chart's own
            // place, because its frame needn't begin at the corner of the texture.
            var sprite = new Sprite
            {
                texture = chart.texture,
                x = chart.x + x,
                y = chart.y + 6,
                width = 16,
                height = 14,
            };
            var image = Image.Make(content, name, sprite);
            image.catchesPointer = false;
            image.rectTransform.Put(TextAnchor.MiddleCenter, at, 0, sprite.width, sprite.height);
            return image.gameObject.AddComponent<BpmMovementAnimation>(a =>
            {
                // These movements name places counted from the middle of the row, so each has to
                // repeat the sign's own x. With 0 the sign would jump onto the track.
                a.defaultPositionMovement = new(Ease.Linear, new(at, 0), snapping: true);
                a.movements = [new(Ease.OutQuad, new(at, 2), 0.3f, snapping: true), new(Ease.InQuad, new(at, 0), 0.7f, snapping: true)];
            });
        }
    }

    private static void MakeAnswers(LevelDetailOption row)
    {
        // Hangs in the row and not in its content container, as the two fade in opposite
        // directions.
        var answers = Area(row.rect, "Answers", 0, 0, RowWidth, RowHeight);
        // Setting this field turns on the answers in LevelDetailOption, which then expects both
        // options to be there. Until they are shown, they are invisible and let the pointer
        // through to the row.
        row.optionsContainerCanvas = answers.gameObject.AddComponent<CanvasGroup>(static group =>
        {
            group.alpha = 0;
            group.blocksPointer = false;
        });
        row.confirmOption = Answer("deleteLevelConfirm", 0);
        row.cancelOption = Answer("deleteLevelCancel", RowWidth / 2);

        LevelDetailOption Answer(string text, float x)
        {
            // Has no answers of its own, so pressing it merely shows the press. Without a selector
            // the frame stays around the whole row.
            var answer = MakeRow(answers, LevelDetail.DetailOptionName.DeleteLevel, "", 0, selector: null);
            answer.rect.Put(TextAnchor.UpperLeft, x, 0, RowWidth / 2, RowHeight);
            // Half a row is 51, so the label gets 43. This comes before the words are set, so that
            // they are laid out for the narrow width.
            answer.mainLabel.rectTransform.sizeDelta = new(RowWidth / 2 - 8, MenuWords.LineHeight);
            MenuWords.Set(answer.mainLabel, ZVString.Get(Texts + text), bold: false);
            return answer;
        }
    }

    private static void MakeErrors(LevelDetail detail)
    {
        var ill = detail.contents[DetailContent.Errors];
        var picture = MenuStage.Picture(ill, "Ill", Picture("ill"), 6, 5);
        // Picture gave the first frame; the animation takes all frames of the sheet and shows each
        // for 0.4 seconds.
        picture.gameObject.AddComponent<SpriteAnimation>(static a =>
        {
            a.currentAnimationData = new() { sprites = [.. Resources.LoadSheet(Pictures + "ill").frames] };
            a.singleSpriteDuration = 0.4f;
            a.playing = true;
        });
        Words(ill, "Title", 77, Theme.Yellow, ZVString.Get(Texts + "levelIsIll"), bold: true);
        detail.nonPlayableOptions = MakeMenu(
            ill,
            90,
            detail.selectorContainer,
            (LevelDetail.DetailOptionName.CheckErrors, "checkErrors"),
            (LevelDetail.DetailOptionName.EditLevel, "editLevel"),
            (LevelDetail.DetailOptionName.ShowInFolder, "showInFolder"),
            (LevelDetail.DetailOptionName.DeleteLevel, "deleteLevel")
        );
        // Relies on the row for deleting being the last one. A row added after it would get the
        // answers instead.
        MakeAnswers(detail.nonPlayableOptions[^1]);
    }

    private static void MakeNoLevels(LevelDetail detail)
    {
        var empty = detail.contents[DetailContent.NoLevels];
        Words(empty, "Title", 14, Theme.Yellow, ZVString.Get(Texts + "noLevelsFound"), bold: true);
        detail.noLevelsFoundOptions = MakeMenu(
            empty,
            36,
            detail.selectorContainer,
            (LevelDetail.DetailOptionName.ImportLevels, "import"),
            (LevelDetail.DetailOptionName.OpenLevelsFolder, "openLevelsFolder"),
            (LevelDetail.DetailOptionName.Reload, "reload")
        );
    }

    private static LevelDetailOption[] MakeMenu(
        Transform parent,
        float y,
        RectTransform selector,
        params (LevelDetail.DetailOptionName name, string text)[] rows
    )
    {
        // A row of 18 and a gap of 3, so four rows begin at 0, -21, -42 and -63.
        const float Distance = 21;
        // (132 - 102) / 2 - 3 = 12. Together with RowX the rows begin at 15 and end 15 before the
        // right edge.
        var menu = Area(parent, "Rows", (ScreenWidth - RowWidth) / 2 - RowX, y, OptionsWidth, 1);
        return [.. rows.Select((row, i) => MakeRow(menu, row.name, ZVString.Get(Texts + row.text), -i * Distance, selector))];
    }

    private static void MakeErrorList(LevelDetail detail, Transform screen)
    {
        var list = UI.Panel(screen, "ErrorList", "panel_flat");
        list.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, ScreenWidth - 4, ScreenHeight - 4);
        // The 24 left free at the bottom hold the buttons, which stand 3 above the edge and are 18
        // high.
        var view = UI.ScrollView(list.transform, "Errors");
        ((RectTransform)view.transform).Fill(left: 4, bottom: 24, right: 2, top: 4);
        var text = Text.Make(view.content, "Text", "", TextAnchor.UpperLeft, Theme.Ink);
        text.rectTransform.Fill();
        // Both buttons are 58 wide. They reach from 4 to 62 and from 66 to 124 on a panel of 128,
        // with 4 between and beside them.
        var edit = Button("editLevel", 4);
        var back = Button("errorsBack", ScreenWidth / 2);
        detail.errors = detail.gameObject.AddComponent<DetailErrorList>(errors =>
        {
            errors.errorsContainer = list.rectTransform;
            errors.errorContainerEditButton = edit;
            errors.errorContainerBackButton = back;
            errors.levelErrorPresentation = list.gameObject.AddComponent<LevelErrorPresentation>(presentation =>
            {
                presentation.errorsText = text;
                presentation.scrollRect = view;
            });
        });
        // Off at first. It was added to the screen after the contents, so it covers them once it
        // is switched on.
        list.gameObject.SetActive(false);

        Button Button(string key, float x)
        {
            var button = UI.ToolButton(list.transform, ZVString.Get(Texts + key));
            button.rectTransform.Put(TextAnchor.LowerLeft, x, 3, ScreenWidth / 2 - 8, RowHeight);
            return button;
        }
    }

    private static void MakeMascot(LevelDetail detail, RectTransform pane, RectTransform tablet, Transform screen)
    {
        var line = MenuStage.Block(screen, "Scanline", Color.white.WithAlpha(0.25f), 0, -3, ScreenWidth, 3);
        // Comes after the screen, so its frame hides the edges of what the screen shows, the
        // scanline included.
        MenuStage.Picture(tablet, "Set", Picture("detailTablet"), 0, 0);
        var slot = Area(tablet, "Difficulty", 52, 130, LevelDetail.DifficultyWidth, 9);
        slot.gameObject.AddComponent<ClipRect>();
        detail.difficultyText = Text.Make(slot, "DifficultyText", "", TextAnchor.MiddleCenter, Theme.Yellow);
        // Keeps a long text on one line, of which the slot shows a part 9 high and DifficultyWidth
        // wide.
        detail.difficultyText.wrap = false;
        detail.difficultyText.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, LevelDetail.DifficultyWidth, 9);
        // Hangs on the pane, 34 above its upper edge, so the cat doesn't follow when the tablet
        // alone moves.
        var basket = Area(pane, "CatPlace", -8, -34, 1, 1);
        var cat = MenuStage.Picture(basket, "Chicken", Picture("Idle"), 0, 0);
        // A click on the cat wakes it, as any key does, and isn't one beside the television. Its tail leaves the screen's clicks alone.
        MenuStage.Block(cat.transform, "Body", Color.clear, 12, 0, 64, 34).catchesPointer = true;
        detail.mascot = detail.gameObject.AddComponent<DetailMascot>(mascot =>
        {
            mascot.rect = pane;
            mascot.detailTablet = tablet;
            mascot.chicken = cat.rectTransform;
            mascot.chickenBpmAnimation = cat.gameObject.AddComponent<BpmSpriteAnimation>();
            mascot.scanlines = line;
        });
    }
}
