/*
 * Shows a note while the level plays, or carries out a one-line command written in its text. Run
 * decides by the mark at the start of the text and queues the work for the event's beat. Do then
 * finds the command in the table, splits its values and calls the entry, which uses the small
 * helpers below to read numbers, rooms and durations. Commands that must not happen while the song
 * is scrubbed check that themselves.
 */
using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>A note on the timeline. One that begins with "()=>" is a command.</summary>
[LevelEventInfo(block: "Comment", categories: [EventCategory.Utility])]
public sealed class LevelEvent_Comment : LevelEvent_Base
{
    private const string CommandMark = "()=>";
    private static readonly Color darkText = Color.Rgb(0x323232);

    /// <summary>Levels may make copies of the templates in this folder.</summary>
    private const string PublicTemplates = "PublicPrefabs/";

    /// <summary>
    /// The commands, found by the first letters of the text, in this order. With a wrong number of values a command does nothing.
    /// </summary>
    private static readonly (string Word, int Least, int Most, Action<LevelEvent_Comment, string[]> Do)[] commands =
    [
        ("create", 3, 3, static (_, p) => Create(p[0], Number(p[1]), Number(p[2]))),
        ("freeze", 1, 2, static (_, p) => Freeze(p)),
        ("unfreeze", 1, 1, static (_, p) => SetPlayStyle(p[0])),
        ("setPlayStyle", 1, 1, static (_, p) => SetPlayStyle(p[0])),
        ("shockwave", 2, 2, static (_, p) => SetShockwave(p[0], Number(p[1]))),
        (
            "roomOpacity",
            3,
            3,
            static (e, p) => Room(p).quadMaterial?.TweenFloat("_Opacity", Number(p[1]), e.Seconds(p[2]), new() { target = Room(p) })
        ),
        (
            "wavyRowsAmplitude",
            3,
            3,
            static (e, p) =>
                Tween.To(
                    () => Room(p).wavyRowsAmplitude,
                    v => Room(p).wavyRowsAmplitude = v,
                    Number(p[1]),
                    e.Seconds(p[2]),
                    new() { target = Room(p) }
                )
        ),
        (
            "trueCameraMove",
            5,
            5,
            static (e, p) => MoveCamera(Room(p).cameraContainer, Number(p[1]), Number(p[2]), e.Seconds(p[3]), ZVUtils.ParseEnum<Ease>(p[4]))
        ),
        (
            "windowSize",
            3,
            3,
            static (_, p) =>
                game
                    .windowChoreographer?.dancers[0]
                    .SetScale(new Float2(Number(p[0]) / 100, Number(p[1]) / 100), Number(p[2]), Ease.Linear, PivotAnchorType.None)
        ),
        ("roomPeek", 2, 3, static (_, p) => PeekRoom(Room(p), bool.Parse(p[1]), p.Length > 2 && bool.Parse(p[2]))),
    ];

    [JsonProperty, InputField(lineType: LineType.MultiLineNewline, characterLimit: 0, inputFieldHeight: 70, multiline: true)]
    public string? text { get; set; } = "";

    [JsonProperty]
    public ColorOrPalette color { get; set; } = ZVConstants.data.colorPalette[10];

    /// <summary>
    /// Matters only for plain notes; a command is never shown, since Run tests for the mark first.
    /// </summary>
    [JsonProperty, Checkbox]
    public bool show { get; set; }

    public override string? GetTooltipText() => text;

    /// <summary>
    /// The parameter hides the property of the same name, so text here is the output and not the
    /// note.
    /// </summary>
    public override void Encode(LevelText text)
    {
        // Set before the base writes the event, so that it works with the value for the present
        // tab.
        usesY = tab != Tab.Sprites;
        base.Encode(text);
    }

    public override void Run()
    {
        // Commands are queued even while scrubbing, unlike notes, because some of them set a state
        // that later beats build on.
        if (text is { } note && note.StartsWith(CommandMark, StringComparison.Ordinal))
            RunOnBeat(() => Do(note[CommandMark.Length..].Trim()));
        else if (show && !conductor.isScrubbing)
            RunOnBeat(() => game.commentShown?.Invoke(this));
    }

    /// <summary>The colours of the text, of the paper below it, and of an outline around its label.</summary>
    public (Color text, Color background, Color outline) GetCommentColors(bool editing)
    {
        var background = color.ToColor(editor.model.document.colorPalette);
        // Behind a comment that can be seen through is the light panel.
        var isDark = background.a >= 0.5f && ZVEditorUtils.ColorIsDark(background);
        // While editing, the text stays dark on any paper, but the outline still follows the
        // paper: white around dark, black around light.
        return (isDark && !editing ? Color.white : darkText, background, isDark ? Color.white : Color.black);
    }

    private void Do(string command)
    {
        if (command == "")
            return;
        // The first word that the text starts with wins. No word here begins with another one; a
        // new word that does must stand before the shorter one, or it is never reached.
        foreach (var (word, least, most, run) in commands)
        {
            if (!command.StartsWith(word, StringComparison.Ordinal))
                continue;
            // "shockwave(size,2)" leaves "(size,2)", which becomes "size" and "2". Spaces around a
            // value are kept, so " size" would match no kind. Without brackets, or with empty
            // ones, there are no values, and each command needs at least one.
            var values = command[word.Length..].Trim() is ['(', _, .., ')'] list and not "()" ? list.Trim('(', ')').Split(',') : [];
            if (values.Length >= least && values.Length <= most)
                run(this, values);
            // A known word ends the search even if the count was wrong, so the warning below is
            // only for unknown words.
            return;
        }
        Log.Warning($"method not found! {command}");
    }

    /// <summary>
    /// Throws on unreadable text instead of falling back to 0, so a mistyped value can't pass as a
    /// real one.
    /// </summary>
    private static float Number(string text) =>
        NumberText.TryRead(text, out var number) ? number : throw new FormatException($"A command needs a finite number, not {text}.");

    /// <summary>
    /// The first value is the room's index, counted from 0; text that is no whole number throws.
    /// </summary>
    private static ZVRoom Room(string[] values) => game.rooms[int.Parse(values[0], CultureInfo.InvariantCulture)];

    /// <summary>
    /// Measures the beats from the event's own position, which is counted from 0 here.
    /// </summary>
    private float Seconds(string beats) => conductor.DurationBeatsToTime(beat - 1, Number(beats));

    private static void Create(string name, float x, float y)
    {
        // && binds tighter than ||: only names with this beginning are skipped while scrubbing,
        // and before anything is made. Other templates are still made then, and a null result ends
        // the command.
        if (
            conductor.isScrubbing && name.StartsWith("CustomParticles", StringComparison.Ordinal)
            || Vfx.MakeForLevel(PublicTemplates + name) is not { } made
        )
            return;
        made.transform.localPosition = ZVRoom.PlaceAt(x, y);
    }

    private static void Freeze(string[] values)
    {
        // The extra value only causes the warning; the first one is still used.
        if (values.Length > 1)
            Log.Warning(" redundant second Freeze argument, consider cleaning up.");
        if (!conductor.isScrubbing)
            conductor.Freeze(ZVUtils.ParseEnum<PlayStyleChange>(values[0]));
    }

    private static void SetPlayStyle(string change)
    {
        if (!conductor.isScrubbing)
            conductor.SetPlayStyle(ZVUtils.ParseEnum<PlayStyleChange>(change));
    }

    /// <summary>
    /// Each kind sets one multiplier of the level, which stays until something sets it again. An
    /// unknown kind changes nothing.
    /// </summary>
    private static void SetShockwave(string kind, float value)
    {
        var level = game.currentLevel;
        if (kind == "size")
            level.shockwaveSizeMultiplier = value;
        else if (kind == "distortion")
            level.shockwaveDistortionMultiplier = value;
        else if (kind == "duration")
            level.shockwaveDurationMultiplier = value;
    }

    /// <summary>
    /// Without now, only the mode is set here; with it, the room is also updated at once.
    /// </summary>
    private static void PeekRoom(ZVRoom room, bool on, bool now)
    {
        room.peekWindowMode = on;
        if (now)
            room.PeekWindowModeUpdate();
    }

    private static void MoveCamera(Transform camera, float x, float y, float seconds, Ease ease)
    {
        // Stops an earlier move of this camera, which would otherwise write the same position. It
        // can find that move because the tween below names the camera as its target, and it must
        // run before the new tween starts.
        Tweens.Kill(camera);
        // Only X and Y change and Z keeps its present value. The numbers are local positions as
        // written, not percentages of the canvas.
        Tween.To(
            () => camera.localPosition,
            v => camera.localPosition = v,
            camera.localPosition with
            {
                X = x,
                Y = y,
            },
            seconds,
            new() { ease = ease, target = camera }
        );
    }
}
