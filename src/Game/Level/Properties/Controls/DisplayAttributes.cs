namespace ZVLevelEditor;

/// <summary>Only shown, never saved: a text.</summary>
public sealed class DescriptionAttribute(string key, int height = 28, int padding = 16) : ControlAttribute(multiline: true, 0)
{
    public readonly string key = key;
    public readonly int height = height;
    public readonly int padding = padding;
}

/// <summary>Only shown, never saved: a button that runs a method of the event.</summary>
public sealed class ButtonAttribute(string methodName, string? key = null) : ControlAttribute(multiline: true, 0)
{
    public readonly string methodName = methodName;
    public readonly string? key = key;
}
