/*
 * Shows a floating text in each of its rooms. Prepare puts the localized text in place and
 * reserves the event's id in Vfx.lyricsNumbers, which has to happen before temporary numbers are
 * drawn, or one could equal this id. The first Run makes the texts and speaks them. A later Run
 * that still finds the text with this id starts the existing ones again, without speaking.
 */
using System.Numerics;
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_FloatingText
{
    private const string KeyBegins = "[[",
        KeyEnds = "]]";

    /// <summary>The texts that this event made, one for each room.</summary>
    public readonly List<int> currentIds = [];

    /// <summary>The first key in brackets gives way to its text.</summary>
    public string GetLocalizedText()
    {
        var shown = text ?? "";
        var (from, to) = (shown.IndexOf(KeyBegins, StringComparison.Ordinal), shown.IndexOf(KeyEnds, StringComparison.Ordinal));
        // A text whose first closing brackets stand before the opening ones stays as it is, even
        // if a complete key follows.
        if (from < 0 || to <= from)
            return shown;
        var words = ZVString.GetWithCheck(shown[(from + KeyBegins.Length)..to], out var exists);
        // In "Hi [[a.b]]!" the key is a.b, and the brackets go with it. Replace changes each
        // occurrence of that same key, and an unknown key stays visible with its brackets.
        return exists ? shown.Replace(shown[from..(to + KeyEnds.Length)], words, StringComparison.Ordinal) : shown;
    }

    public override IEnumerator<Wait> Prepare()
    {
        text = GetLocalizedText();
        Vfx.lyricsNumbers.Add(id);
        return base.Prepare();
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (Vfx.FindLyrics(id) is not null)
            {
                foreach (var number in currentIds)
                {
                    var shown = Vfx.FindLyrics(number);
                    shown?.Reset();
                    shown?.AdvanceText();
                }
                return;
            }
            currentIds.Clear();
            // The first room takes the event's own id, because the check above looks for that one.
            // With id 4, three rooms and the numbers 0 and 4 taken, the rooms get 4, 1 and 2.
            foreach (var room in rooms)
                Show(room, currentIds.Count == 0 ? id : GenerateNewTempId());
            Speak();
        });

    private void Show(int room, int number)
    {
        currentIds.Add(number);
        // Percentages become offsets from the centre: 50 gives 0, and 0 gives minus half the size,
        // rounded down to a whole number.
        var place = new Vector2(
            MathF.Floor(scrVfxControl.ZVWidth * (textPosition.x / 100 - 0.5f)),
            MathF.Floor(scrVfxControl.ZVHeight * (textPosition.y / 100 - 0.5f))
        );
        Vfx.MakeLyrics(
                text ?? "",
                font,
                place,
                size,
                angle,
                color.ToColor(),
                room,
                number,
                Seconds(fadeOutDuration),
                mode == FloatingTextMode.HideAbruptly,
                outlineColor.ToColor(),
                (Zomvara.Engine.TextAnchor)anchor,
                followCam: room != scrVfxControl.TopCameraIndex,
                hasTag: !string.IsNullOrEmpty(tag)
            )
            .AdvanceText();
    }

    /// <summary>The smallest that no text of the level has.</summary>
    private static int GenerateNewTempId()
    {
        var free = 0;
        while (!Vfx.lyricsNumbers.Add(free))
            free++;
        return free;
    }

    private void Speak()
    {
        if (conductor.isScrubbing || !Narration.CheckCategoryEnabled(narrationCategory))
            return;
        if (!narrate && !Narration.SpeaksAllOfLevel)
            return;
        Narration.Say(
            game.currentLevel.WithValues(string.Concat(LyricsGame.SplitLyricsLines(text ?? "", true)).RemoveRichTextColorTags()),
            narrationCategory
        );
    }
}
