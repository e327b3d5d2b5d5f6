/*
 * Attributes by which a property names the control that edits its colour, image, sound, dialogue
 * or beats. Each hands multiline, and in some cases a label height, to ControlAttribute and keeps
 * its other arguments in readonly fields. They only hold settings and do nothing until other code
 * finds them on the property and reads them.
 */
namespace ZVLevelEditor;

public sealed class ColorAttribute(bool alignToLeft = true, bool multiline = false) : ControlAttribute(multiline)
{
    public readonly bool alignToLeft = alignToLeft;
}

public sealed class ImageAttribute(bool multiline = true) : ControlAttribute(multiline);

/// <param name="optionsMethod">A method of the event without parameters that lists the sounds offered.</param>
public class SoundAttribute(
    bool customFile = true,
    bool playSoundOnEdit = true,
    bool updateTimeline = false,
    bool calculateOffset = false,
    string? optionsMethod = null,
    bool multiline = true,
    int labelHeight = 16
) : ControlAttribute(multiline, labelHeight)
{
    public readonly bool customFile = customFile;
    public readonly bool playSoundOnEdit = playSoundOnEdit;
    public readonly bool updateTimeline = updateTimeline;
    public readonly bool calculateOffset = calculateOffset;
    public readonly string? optionsMethod = optionsMethod;
}

/// <summary>
/// Differs from a plain SoundAttribute only in its label height, 0 instead of 16. Declarations.Of
/// tests with a type pattern, so a search for SoundAttribute finds this one too.
/// </summary>
public sealed class SetGameSoundAttribute() : SoundAttribute(labelHeight: 0);

public sealed class SetCountingSound() : SoundAttribute;

public sealed class ShowDialogueAttribute() : ControlAttribute(multiline: true, 0);

/// <summary>The six beat boxes of a classic row.</summary>
public sealed class BeatModifiersAttribute(bool leftClick = true, bool middleClick = false, bool rightClick = false, bool syncoBeat = false)
    : ControlAttribute(multiline: true)
{
    public readonly bool leftClick = leftClick;
    public readonly bool middleClick = middleClick;
    public readonly bool rightClick = rightClick;
    public readonly bool syncoBeat = syncoBeat;
}
