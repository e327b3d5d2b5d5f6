namespace ZVLevelEditor;

/// <summary>An event whose effect lasts a number of beats; the editor draws it that long.</summary>
public interface IDurationHaver
{
    float duration { get; set; }
}
