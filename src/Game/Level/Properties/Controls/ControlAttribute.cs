namespace ZVLevelEditor;

/// <summary>Which control of the editor's panels edits a property.</summary>
/// <param name="multiline">The label stands above the control, which takes the whole width; else beside it.</param>
/// <param name="labelHeight">0 shows no label.</param>
[AttributeUsage(AttributeTargets.Property)]
public class ControlAttribute(bool multiline, int labelHeight = ControlAttribute.DefaultLabelHeight) : Attribute
{
    public const int DefaultLabelHeight = 14;

    public readonly bool multiline = multiline;
    public readonly int labelHeight = labelHeight;
}

/// <summary>Saved, but without a row of its own in the panel.</summary>
public sealed class DontShowAttribute() : ControlAttribute(multiline: false);
