namespace ZVLevelEditor;

/// <summary>The control with which the editor's panels edit a property.</summary>
/// <param name="multiline">The label stands above the control, which takes the whole width; else beside it.</param>
/// <param name="labelHeight">0 shows no label.</param>
[AttributeUsage(AttributeTargets.Property)]
public class ControlAttribute(bool multiline, int labelHeight = ControlAttribute.DefaultLabelHeight) : Attribute
{
    public const int DefaultLabelHeight = 14;

    public readonly bool multiline = multiline;
    public readonly int labelHeight = labelHeight;
}

/// <summary>The property is saved, but has no control in the panel.</summary>
public sealed class DontShowAttribute() : ControlAttribute(multiline: false);
