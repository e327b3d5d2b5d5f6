/*
 * Runs the scene in which a player's sleeve is painted and saved. OnStart shows the splash; Show
 * starts Open, which darkens the picture before LayOut puts the chosen arm on the table. From then
 * on OnFrame picks the Follow method for the frame by inputBlocked, fileLoaded and whether text is
 * being typed. Changes go into canvas and into look, a separate ArmSkin, and become the player's
 * arm only through Save. Done and DiscardChanges both leave through EightBitsEffect, which keeps
 * input blocked until the scene is switched.
 */
namespace Zomvara;

/// <summary>
/// The theatre in which each player's sleeve is operated on: a drawing for the cloth, and colours for cloth, skin and nails. Levels show the
/// arm as it was saved here.
/// </summary>
public class scnSleevePaint : scnBase
{
    private const float FadeSeconds = 1;
    private const float ZoomSeconds = 0.8f;
    private const float ZoomScale = 1.4f;
    private const float EightBitsSeconds = 0.8f;
    private const float EightBitsDelay = 0.5f;
    private const float PanSpeed = 60;
    private const float SoundVolume = 0.6f;
    private const int Tempo = 120;
    private const string buttonSound = "sndMenuPop";
    private const string Song = "sndSleevePaint";

    /// <summary>Hidden sequences of keys that put a flag on the sleeve.</summary>
    public static readonly Key[] TransCheatCode =
    [
        Key.Insert,
        Key.Home,
        Key.PageUp,
        Key.Delete,
        Key.End,
        Key.PageDown,
        Key.Insert,
        Key.Home,
        Key.PageUp,
        Key.Delete,
        Key.End,
    ];
    public static readonly Key[] NbCheatCode = [Key.F2, Key.F4, Key.F6, Key.F8, Key.F10, Key.F12];

    /// <summary>
    /// Indexed by ToolPreset, so the order must match it. Brush and Eraser share a label as they
    /// share a palette.
    /// </summary>
    private static readonly string[] labels =
    [
        "sleevePaint.brushColor",
        "sleevePaint.brushColor",
        "sleevePaint.skinColor",
        "sleevePaint.sleeveColor",
        "sleevePaint.nailsColor",
    ];

    // Made by the builder of the scene
    public SleeveSplash splash = null!;
    public SleeveTable table = null!;
    public SleevePaintCrosshair crosshair = null!;
    public Image mainFader = null!;
    public Filter eightBitsEffect = null!;

    public ZVPlayer currentPlayer;
    public ToolPreset toolPreset;
    /// <summary>
    /// This and the three below are indexes into the palettes of gc, not colours. ColorOf picks the
    /// one that belongs to a tool.
    /// </summary>
    public int brushColor;
    public int skinColor;
    public int sleeveColor;
    public int nailsColor;

    /// <summary>Set while the picture fades. Nothing can be pressed or painted then.</summary>
    public bool inputBlocked = true;

    /// <summary>A player's arm lies on the table.</summary>
    public bool fileLoaded;
    public readonly SleeveCanvas canvas = new();

    /// <summary>The arm on the table. It becomes the player's when it is saved.</summary>
    private ArmSkin look = null!;
    private AudioSource? ambience;
    private AudioSource? song;
    private ZVCheatCode.CheatCode transCheat = null!;
    private ZVCheatCode.CheatCode nbCheat = null!;
    /// <summary>
    /// The pixel under the crosshair in the frame before, from which Paint draws the next piece of
    /// a line.
    /// </summary>
    private (int X, int Y) lastPixel;
    /// <summary>
    /// -1, 0 or 1 in the direction of viewX, which is mirrored on the screen for P2.
    /// </summary>
    private int panning;
    private bool wasWarned;
    /// <summary>
    /// Set once a way out has begun, so that another press of cancel can't start it again.
    /// </summary>
    private bool isLeaving;
    private Routine? opening;
    private Tween? brightening;
    /// <summary>
    /// This and the next flag outlast the frame, so a drag goes on when the crosshair slips off the
    /// place where it began.
    /// </summary>
    private bool draggingPreview;
    private bool draggingLightnessSlider;

    private ArmSkin currentSkin => currentPlayer == ZVPlayer.P1 ? Persistence.p1Skin : Persistence.p2Skin;

    /// <summary>The hidden keys for it would load the scene again, and the drawing on the table would be gone.</summary>
    protected override bool hasSamuraiMode => !fileLoaded;

    private bool isBrush => toolPreset is ToolPreset.Brush or ToolPreset.Eraser;

    internal static void Register() =>
        Scenes.Register(
            GC.SceneSleevePaint,
            static () =>
            {
                var scene = MenuStage.Make<scnSleevePaint>(GC.SceneSleevePaint, Color.black);
                var canvas = MenuStage.MakeCanvas(scene);
                scene.table = SleeveTable.Make(canvas.transform, scene);
                scene.splash = SleeveSplash.Make(canvas.transform, player => scene.Show(player));
                var cross = MenuStage.Picture(canvas.transform, "Crosshair", Resources.LoadSprite("Menus/sleeve/crosshair/0"), 0, 0);
                cross.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, cross.sprite!.width, cross.sprite.height);
                scene.crosshair = cross.gameObject.AddComponent<SleevePaintCrosshair>(c =>
                {
                    c.canvas = canvas.rectTransform;
                    c.image = cross;
                    c.currentPosition = new(MenuStage.Width / 2, MenuStage.Height / 2);
                });
                // Hidden on the splash, which uses the ordinary pointer. LayOut shows it.
                cross.gameObject.SetActive(false);
                scene.mainFader = MenuStage.Block(canvas.transform, "Fader", Color.black, 0, 0, MenuStage.Width, MenuStage.Height);
                scene.eightBitsEffect = new Filter("EightBits");
                canvas.camera!.AddEffect(scene.eightBitsEffect);
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        // Registered for as long as the scene lives. OnDestroy must take back the same method.
        App.AskBeforeQuit(MayQuit);
        conductor.SetBPM(Tempo);
        ambience = conductor.PlaySong("sndDesktopAmbienceStartup", ZVUtils.GetMixerGroup(MixerPath.Ambience));
        ambience?.loop = true;
        // Both skins have to be loaded before ShowArms, which hands their drawings and colours to
        // the previews.
        Persistence.p1Skin.LoadUnread();
        Persistence.p2Skin.LoadUnread();
        splash.ShowArms(Persistence.p1Skin, Persistence.p2Skin);
        transCheat = new ZVCheatCode.CheatCode(TransCheatCode);
        nbCheat = new ZVCheatCode.CheatCode(NbCheatCode);
        mainFader.TweenAlpha(
            0,
            FadeSeconds,
            new()
            {
                ease = Ease.InQuad,
                unscaled = true,
                onComplete = () => inputBlocked = false,
            }
        );
        Narration.Say(
            ZVString.GetJoined("narration.shortPause", "sleevePaint.titleSplash", "sleevePaint.splashInstructions"),
            NarrationCategory.Notification,
            flipCategoryQueueBehaviour: false,
            NarrationActionName.ToExit
        );
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The order matters. Fades come first, so nothing can be edited during them. Typing comes
        // before cancel, so that cancel ends the typing and doesn't throw the arm away.
        if (inputBlocked)
            FollowFade();
        else if (!fileLoaded)
            FollowSplash();
        else if (EventSystem.isTyping)
            FollowTyping();
        else if (ZVInput.cancelPress)
            DiscardChanges();
        else
            FollowTable();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        App.StopAskingBeforeQuit(MayQuit);
    }

    // What the buttons do

    public void Show(ZVPlayer player)
    {
        // Both a click and the confirm key lead here, so a second choice during the opening has to
        // be turned away.
        if (inputBlocked || fileLoaded)
            return;
        // Stays set for about 2.1 seconds: 0.8 to darken in Open, then a delay of 0.5 and 0.8 to
        // brighten in EightBitsEffect.
        inputBlocked = true;
        currentPlayer = player;
        opening = StartRoutine(Open());
    }

    /// <summary>Changes the tool by its button.</summary>
    public void ChooseTool(ToolPreset preset)
    {
        // Compares buttons and not presets: going from Nails to Hand stays on one button and makes
        // no sound.
        if (SleeveTable.ButtonOf(toolPreset) != SleeveTable.ButtonOf(preset))
            PlaySound(buttonSound);
        // The button for the hand begins with the skin, even if the nails were chosen last.
        if (preset == ToolPreset.Hand)
            table.ShowHandDetail(0);
        SetToolPreset(preset);
    }

    public void SetToolPreset(ToolPreset preset)
    {
        toolPreset = preset;
        // Paint looks after the cursor only for brush and eraser, so the last one would otherwise
        // stay on the sleeve.
        if (!isBrush)
            canvas.ClearCursorTexture();
        var palette = PaletteOf(preset);
        table.ShowTool(preset, labels[(int)preset], palette, ColorOf(preset));
        table.lightnessSlider.SetSilently(look.palmLightness);
        // The field holds the hex digits without the sign, as its placeholder shows them.
        table.colorInputField.SetSilently(RXUtils.ToHex(palette[ColorOf(preset)]).TrimStart('#'));
    }

    public void SetBrushSize(int size)
    {
        PlaySound(buttonSound);
        canvas.brushSize = size;
        table.ShowSize(size);
    }

    public void SetHandDetail(int detail)
    {
        PlaySound(buttonSound);
        table.ShowHandDetail(detail);
        SetToolPreset(detail == 0 ? ToolPreset.Hand : ToolPreset.Nails);
    }

    public void ChooseColor(int index)
    {
        // Whoever chooses a colour wants to paint.
        if (toolPreset == ToolPreset.Eraser)
            toolPreset = ToolPreset.Brush;
        // Must be compared before the index is overwritten. The switch from eraser to brush
        // doesn't disturb this, as both use brushColor.
        if (ColorOf(toolPreset) != index)
            PlaySound(buttonSound);
        // ColorOf returns a reference, so this writes into the field itself: with Hand and index
        // 3, skinColor becomes 3.
        ColorOf(toolPreset) = index;
        Dye();
        SetToolPreset(toolPreset);
    }

    /// <summary>
    /// The second player's strip is mirrored, so its arrows have to be turned round to move the
    /// window the way they point.
    /// </summary>
    public void Pan(int way) => panning = currentPlayer == ZVPlayer.P2 ? -way : way;

    public void Undo()
    {
        PlaySound(buttonSound);
        canvas.Undo();
    }

    public void ClearAll()
    {
        PlaySound(buttonSound);
        canvas.ClearAll();
    }

    /// <summary>Saves the arm and leaves. If it can't be saved, the player keeps it on the table.</summary>
    public void Done()
    {
        if (inputBlocked)
            return;
        PlaySound(buttonSound);
        // Save can fail. Only after it has succeeded is the abandoned drawing given up and the
        // scene left.
        if (Save())
        {
            currentSkin.abandonedDrawing = null;
            EightBitsEffect(show: false);
            return;
        }
        Tell("sleevePaint.notSaved");
    }

    /// <summary>
    /// The drawing comes from the canvas and the colours from look, so the player's skin is not
    /// touched before this call.
    /// </summary>
    private bool Save() => currentSkin.Save(canvas.texture, look.sleeveColor, look.skinColor, look.nailsColor, look.palmLightness);

    /// <summary>Whoever closes the window was asked. When the computer is shut down, nobody can answer.</summary>
    protected override void OnApplicationQuit()
    {
        base.OnApplicationQuit();
        // While input is blocked, the arm is still being laid out or is already on its way out, so
        // nothing is saved then.
        if ((!App.isQuitting || App.isEndedBySystem) && !inputBlocked && canvas.hasChanged)
            Save();
    }

    public void DiscardChanges()
    {
        if (inputBlocked)
            return;
        PlaySound(buttonSound);
        // Who left by mistake gets the drawing back by the first step back of the next visit.
        if (canvas.hasChanged)
            currentSkin.abandonedDrawing = canvas.texture;
        // Only the drawing is handed on above. Changed colours in look are dropped.
        EightBitsEffect(show: false);
    }

    /// <summary>Who closes the window with wet paint on the table is told so once.</summary>
    private bool MayQuit()
    {
        // True lets the window close. With unsaved strokes the first try gets false and a message,
        // and the second gets true, because wasWarned is not reset.
        if (inputBlocked || !canvas.hasChanged || wasWarned || App.isEndedBySystem)
            return true;
        wasWarned = true;
        Tell("sleevePaint.unsaved");
        return false;
    }

    private void Tell(string key)
    {
        MenuWords.Set(table.message, ZVString.Get(key));
        Narration.Say(table.message.text, NarrationCategory.Notification);
    }

    // The splash

    /// <summary>Who wants to get out doesn't wait until everything is laid out.</summary>
    private void FollowFade()
    {
        if (isLeaving || !ZVInput.cancelPress)
            return;
        if (fileLoaded)
        {
            // DiscardChanges does nothing while input is blocked, so the block is lifted for the
            // call. EightBitsEffect sets it again at once.
            inputBlocked = false;
            DiscardChanges();
            return;
        }
        // The routine and its fade have to end before the exit begins, or Open could go on to lay
        // out the table in the middle of it.
        opening?.Stop();
        Tweens.Kill(mainFader);
        ExitFromSplash();
    }

    private void FollowSplash()
    {
        if (ZVInput.cancelPress)
        {
            ExitFromSplash();
        }
        else if (ZVInput.upPress || ZVInput.downPress)
        {
            // With two players up and down come to the same, so either one swaps the choice.
            splash.Select(splash.selected == ZVPlayer.P1 ? ZVPlayer.P2 : ZVPlayer.P1);
            PlayCursorSound(MixerPath.Interface);
            Narration.Say(
                ZVString.Get(splash.selected == ZVPlayer.P1 ? "rankscreen.playerOne" : "rankscreen.playerTwo"),
                NarrationCategory.Navigation
            );
        }
        else if (ZVInput.confirmWentDown)
        {
            Show(splash.selected);
        }
    }

    private void ExitFromSplash()
    {
        // Neither flag is cleared again: the scene ends when the picture is black.
        inputBlocked = isLeaving = true;
        ambience?.DOFade(0, FadeSeconds, new() { unscaled = true });
        mainFader.TweenAlpha(
            1,
            FadeSeconds,
            new()
            {
                ease = Ease.OutExpo,
                unscaled = true,
                onComplete = GoToLevelSelect,
            }
        );
    }

    private IEnumerator<Wait> Open()
    {
        PlaySound(buttonSound);
        splash.container.TweenScale(ZoomScale, ZoomSeconds);
        // The splash is swapped for the table only when the picture is black, so the change can't
        // be seen.
        yield return Wait.For(mainFader.TweenAlpha(1, ZoomSeconds));
        splash.container.gameObject.SetActive(false);
        // The fader gives way to the brightness of the filter. EightBitsEffect sets that to -1 in
        // the same step, with no wait between, so the table doesn't flash up.
        mainFader.color = Color.clear;
        LayOut();
        EightBitsEffect(show: true);
    }

    /// <summary>Lays the player's arm on the table.</summary>
    private void LayOut()
    {
        var skin = currentSkin;
        // A new ArmSkin, so that dyeing doesn't change the saved one. Its drawing is the texture
        // of the canvas. ShowArm hands it to both arms this one time, so the canvas must go on
        // using that same texture.
        look = new ArmSkin(skin.sleeveColor, skin.skinColor, skin.nailsColor, skin.palmLightness)
        {
            player = currentPlayer,
            drawing = canvas.texture,
        };
        canvas.Load(skin.drawing, skin.abandonedDrawing);
        // These indexes only mark the nearest button. The arm keeps its exact saved colours until
        // others are chosen.
        sleeveColor = GetClosestColor(skin.sleeveColor, gc.sleeveColors);
        skinColor = GetClosestColor(skin.skinColor, gc.skinColors);
        nailsColor = GetClosestColor(skin.nailsColor, gc.nailColors);
        table.root.gameObject.SetActive(true);
        table.ShowArm(look, canvas);
        MenuWords.Set(table.title, ZVString.Get("sleevePaint.title") + " P" + ((int)currentPlayer + 1));
        // Reads look and the colour indexes, so it has to follow them.
        SetToolPreset(ToolPreset.Brush);
        table.ShowSize(canvas.brushSize);
        table.ShowHandDetail(0);
        crosshair.gameObject.SetActive(true);
        Pointer.visible = false;
        song = scrConductor.PlayImmediately(Song, 1, ZVUtils.GetMixerGroup(MixerPath.MenuMusic));
        song?.loop = true;
        fileLoaded = true;
        Narration.Say(
            table.title.text + Narration.ShortPause + ZVString.Get("sleevePaint.instructions"),
            NarrationCategory.Notification,
            flipCategoryQueueBehaviour: false,
            NarrationActionName.ToExit
        );
        // Told last, after the title and the instructions. Done clears the abandoned drawing, so
        // without a successful save the message returns at the next visit.
        if (skin.abandonedDrawing is not null)
            Tell("sleevePaint.abandoned");
    }

    /// <summary>The picture comes out of the dark in few colours, or goes back there, and then the scene ends.</summary>
    private void EightBitsEffect(bool show)
    {
        inputBlocked = true;
        if (show)
            eightBitsEffect["_Brightness"] = -1;
        else
        {
            isLeaving = true;
            song?.DOFade(0, EightBitsSeconds, new() { unscaled = true });
            ambience?.DOFade(0, EightBitsSeconds, new() { unscaled = true });
        }
        // Both directions share one tween, so leaving during the opening replaces the brightening.
        // As the start is read from the filter, a picture at -0.5 darkens from there to -1 without
        // a jump.
        Tween.Replace(
            ref brightening,
            Tween.To(
                () => eightBitsEffect["_Brightness"],
                v => eightBitsEffect["_Brightness"] = v,
                show ? 0 : -1,
                EightBitsSeconds,
                new()
                {
                    ease = Ease.Linear,
                    unscaled = true,
                    delay = show ? EightBitsDelay : 0,
                    target = this,
                    onComplete = show ? () => inputBlocked = false : SwitchScene,
                }
            )
        );
    }

    private static void SwitchScene()
    {
        // LayOut hid the pointer, and the next scene needs it.
        Pointer.visible = true;
        GoToLevelSelect();
    }

    // The table

    private void FollowTyping()
    {
        // Enter ends the typing too, but leaves the field selected.
        if (ZVInput.cancelPress || !table.colorInputField.isFocused)
        {
            EventSystem.selected = null;
            ZVInput.NoteNewMenu();
            return;
        }
        // The keys write text now, so they may not move the crosshair as well.
        crosshair.Follow(keysMove: false);
        try
        {
            // Changes the palette entry itself, not a copy, so the button keeps the new colour
            // after another is chosen. A text that can't be read throws before anything is
            // assigned.
            PaletteOf(toolPreset)[ColorOf(toolPreset)] = RXUtils.HexToColor(table.colorInputField.text);
        }
        catch (FormatException)
        {
            // Texts with other characters change nothing. One that is too short is black.
            return;
        }
        Dye();
        // Only the palette is shown anew. SetToolPreset would also write into the field while the
        // player is typing there.
        table.ShowPalette(PaletteOf(toolPreset), ColorOf(toolPreset));
    }

    private void FollowTable()
    {
        // Keys 1 to 4 stand for the presets 0 to 3, Brush to Sleeve. Nails is reached only through
        // the hand.
        for (var i = 0; i < 4; i++)
            if (Engine.Input.GetKeyDown(Key.Digit1 + i))
                ChooseTool((ToolPreset)i);
        crosshair.Follow(keysMove: true);
        // Following the crosshair may have pressed a button that leaves the scene, and then
        // nothing more may be painted.
        if (inputBlocked)
            return;
        table.OpenBin(crosshair.PointsAt(table.clearAll));
        if (panning != 0)
            table.SetViewAreaX(table.viewX + panning * PanSpeed * Time.unscaledDeltaTime);
        // The view moves before Paint, so that the pixel is looked up where the arm lies now.
        CheckDragPreviewArea();
        CheckDragLightnessArea();
        Paint();
        if (transCheat.CheckCheatCode())
            canvas.SetToTexture(gc.transDrawing);
        if (nbCheat.CheckCheatCode())
            canvas.SetToTexture(gc.nbDrawing);
        if (Engine.Input.GetKeyDown(Key.Z))
            Undo();
    }

    private void CheckDragPreviewArea()
    {
        var isOver = table.IsOverStrip(crosshair.screenPosition);
        table.ShowHighlight(isOver);
        // A drag starts only with a press on the strip, goes on outside it while held, and ends on
        // release. Sliding onto the strip with the button already down starts nothing.
        draggingPreview = IsHeld && (draggingPreview || isOver && IsPressed);
        if (draggingPreview)
            table.CentreViewAt(crosshair.screenPosition);
    }

    private void CheckDragLightnessArea()
    {
        var area = table.lightnessSlider.rectTransform;
        // The slider is shown only for the hand, so its area counts only then.
        var isOver = toolPreset == ToolPreset.Hand && area.ContainsScreenPoint(crosshair.screenPosition);
        draggingLightnessSlider = IsHeld && (draggingLightnessSlider || isOver && IsPressed);
        if (!draggingLightnessSlider)
            return;
        // The share of the width that lies left of the crosshair: 16 of 64 gives 0.25. A drag past
        // either end is clamped to 0 or 1 below.
        var value = (area.ScreenToLocal(crosshair.screenPosition).X - area.rect.x) / area.width;
        look.palmLightness = Math.Clamp(value, 0, 1);
        table.lightnessSlider.SetSilently(look.palmLightness);
        table.ShowColors(look);
    }

    private void Paint()
    {
        var pixel = table.PixelAt(crosshair.screenPosition);
        if (isBrush)
        {
            var isOver = table.IsOverArm(crosshair.screenPosition);
            // The right button erases with the brush too, without a change of tool.
            var erases = toolPreset == ToolPreset.Eraser || Engine.Input.GetMouseButton(1);
            var color = erases ? Color.clear : gc.brushColors[brushColor];
            // A stroke is opened only by a press over the visible arm. Draw below runs in all
            // frames with these tools, held or not, so the canvas has to know from Press and
            // Release whether to leave a mark.
            if (!IsHeld)
                canvas.Release();
            else if (IsPressed && isOver)
                canvas.Press(pixel);
            if (isOver)
                canvas.ShowBrush(pixel, color, erases);
            else
                canvas.ClearCursorTexture();
            // A press starts at its own pixel, or a line would run from where the crosshair
            // hovered before. Later frames join up: from (10, 5) to (16, 5) becomes one line
            // without gaps.
            canvas.Draw(IsPressed ? pixel : lastPixel, pixel, color);
        }
        // Kept up to date for tools that don't paint too, so that a later stroke doesn't begin at
        // an old place.
        lastPixel = pixel;
    }

    /// <summary>
    /// Z is the key for undo, so the frame in which it goes down doesn't count as a press by way of
    /// the players' keys.
    /// </summary>
    private static bool IsPressed =>
        ZVInput.anyPlayerPress && !Engine.Input.GetKeyDown(Key.Z)
        || Engine.Input.GetMouseButtonDown(0)
        || Engine.Input.GetMouseButtonDown(1);

    private static bool IsHeld => ZVInput.anyPlayerIsPressed || Engine.Input.GetMouseButton(0) || Engine.Input.GetMouseButton(1);

    /// <summary>
    /// Returns the arrays of gc themselves, which FollowTyping relies on to change an entry. Brush
    /// and Eraser fall to the last case.
    /// </summary>
    private Color[] PaletteOf(ToolPreset preset) =>
        preset switch
        {
            ToolPreset.Hand => gc.skinColors,
            ToolPreset.Sleeve => gc.sleeveColors,
            ToolPreset.Nails => gc.nailColors,
            _ => gc.brushColors,
        };

    /// <summary>The index of the colour that a tool uses.</summary>
    private ref int ColorOf(ToolPreset preset)
    {
        // A reference and not a value, so callers can read the index and also assign to it. It
        // must stay in step with PaletteOf, as the two are used together.
        switch (preset)
        {
            case ToolPreset.Hand:
                return ref skinColor;
            case ToolPreset.Sleeve:
                return ref sleeveColor;
            case ToolPreset.Nails:
                return ref nailsColor;
            default:
                return ref brushColor;
        }
    }

    /// <summary>Gives the arm the colour that was chosen for the current tool.</summary>
    private void Dye()
    {
        var color = PaletteOf(toolPreset)[ColorOf(toolPreset)];
        switch (toolPreset)
        {
            case ToolPreset.Hand:
                look.skinColor = color;
                break;
            case ToolPreset.Sleeve:
                look.sleeveColor = color;
                break;
            case ToolPreset.Nails:
                look.nailsColor = color;
                break;
            default:
                // The colour of the brush is no part of the arm. It takes effect in Paint, so
                // there is nothing to show here.
                return;
        }
        table.ShowColors(look);
    }

    /// <summary>
    /// Compares squared distances in red, green and blue, which order the same as the distances
    /// themselves; alpha is ignored. On a tie the earlier entry wins: for (0.5, 0, 0), black and
    /// pure red are both 0.25 away, and the one listed first is taken. An empty list gives 0.
    /// </summary>
    private static int GetClosestColor(Color color, Color[] list)
    {
        var closest = 0;
        for (var i = 1; i < list.Length; i++)
            if (Distance(list[i]) < Distance(list[closest]))
                closest = i;
        return closest;

        float Distance(Color other) =>
            (other.r - color.r) * (other.r - color.r)
            + (other.g - color.g) * (other.g - color.g)
            + (other.b - color.b) * (other.b - color.b);
    }

    private static void PlaySound(string sound) =>
        scrConductor.PlayImmediately(sound, SoundVolume, ZVUtils.GetMixerGroup(MixerPath.Interface), ignoreListenerPause: true);
}
