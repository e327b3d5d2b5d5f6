using System.Numerics;

namespace Zomvara;

/// <summary>
/// Says beside a row how each press on it was. Levels can have every press judged; mistakes are also explained until a patient is cured.
/// </summary>
public sealed class MarginFeedback : ZVClass
{
    /// <summary>A word that goes sooner can't be read.</summary>
    private const float ShortestSeconds = 0.6f;

    /// <summary>
    /// Where a room shows less than this share of the picture, there is no place above the bed. Words lie on the blanket then, over boxes that
    /// have done their part.
    /// </summary>
    private const float LowStrip = 0.6f;
    private const float BesideTarget = 77;

    private bool isSetUp;
    private float lengthInCrotchets;
    private bool flashes;
    private bool saysOffsets;
    private bool saysCompleteMisses;
    private bool hasWarned;
    private readonly Dictionary<int, CountText> words = [];

    /// <summary>Players are told what was wrong with a press, also where the level has nothing judged.</summary>
    public bool explainsMistakes { get; set; }

    /// <summary>Words never stand above a bed, because somebody's song stands there.</summary>
    public bool liesOnBlanket { get; set; }

    /// <summary>If this is set, only the rows of this room are judged in words.</summary>
    public int? onlyRoom { get; set; }

    /// <summary>From now on the level has every press judged in words.</summary>
    public void SetUp(float lengthInCrotchets, bool flash)
    {
        isSetUp = true;
        this.lengthInCrotchets = lengthInCrotchets;
        flashes = flash;
        saysOffsets = saysCompleteMisses = true;
    }

    /// <summary>Switches this off or on again. Mistakes are still explained.</summary>
    public void SetActive(bool active, bool keepCompleteMiss)
    {
        if (!isSetUp)
            return;
        saysOffsets = active;
        if (!keepCompleteMiss)
            saysCompleteMisses = active;
    }

    /// <summary>A beat of this row was pressed, released or missed.</summary>
    public void Judge(Row row, OffsetType offset)
    {
        var isAsked = offset == OffsetType.Missed ? saysCompleteMisses : saysOffsets;
        if (isAsked && game.currentLevel.flashTextEnabled)
            SayBeside(row, WordFor(row, offset), flashes);
        // In lessons, the sign tells the same.
        else if (explainsMistakes && !row.cpuControlled && !LEDSign.showMarginError)
            SayBeside(row, offset == OffsetType.Perfect ? "" : WordFor(row, offset), flash: false);
    }

    private void SayBeside(Row row, string word, bool flash)
    {
        if (row.ent is not { } drawn || row.room != (onlyRoom ?? row.room))
            return;
        if (flash)
            Vfx.Flash(row.room, 0.25f, 0.5f);
        if (!words.TryGetValue(row.id, out var text) || !text.Exists())
        {
            if (word == "")
                return;
            words[row.id] = text = ZVBase.CreateIfNotFound($"Margin{row.id}").GetOrAddComponent<CountText>();
        }
        var seconds = MathF.Max(ShortestSeconds, lengthInCrotchets * conductor.crotchet);
        var target = drawn.hitstripCenter.position;
        if (liesOnBlanket || drawn.room is { quad.finalHeight: < LowStrip })
        {
            var towardsFace = MathF.Sign(drawn.character.transform.position.X - target.X);
            text.Say(word, target + new Vector3(towardsFace * BesideTarget, 0, 0), seconds);
            return;
        }
        var height = drawn.WordHeight;
        text.Say(word, target + new Vector3(0, height, 0), seconds, hangsBelow: height < 0);
    }

    private string WordFor(Row row, OffsetType offset)
    {
        if (offset == OffsetType.Missed)
            return ZVString.Get(WordForMiss(row.rowType));
        return ZVString.Get(
            offset switch
            {
                < 0 => "status.early",
                > 0 => "status.late",
                _ => "status.perfect",
            }
        );
    }

    /// <summary>Who keeps missing a classic row is reminded on which beat to press.</summary>
    private string WordForMiss(RowType rowType)
    {
        if (rowType != RowType.Classic)
            return "status.late";
        var first = !hasWarned;
        hasWarned = true;
        return first ? "status.late" : "status.seventhBeat";
    }
}
