using System.Numerics;

namespace Zomvara;

/// <summary>A run of frames of a character's sheet: an expression.</summary>
public sealed class CustomAnimationClip
{
    public string name = "";

    /// <summary>Numbers of the sheet's frames, in playing order; never empty.</summary>
    public int[] frames = [];

    /// <summary>Frames a second; 0 or less means four a beat. Clips that loop on the beat count frames a beat.</summary>
    public float fps;
    public AnimationType type;

    /// <summary>Where a loop goes on, as a place in <see cref="frames"/>.</summary>
    public int loopStart;

    // Pixels
    public Vector2 pivotOffset;
    public float reflectionOffset;
    public Vector2 portraitOffset;
    public Int2 portraitSize;
    public float portraitScale;

    public string? endEvent;

    /// <summary>By the place in <see cref="frames"/>.</summary>
    public Dictionary<int, string>? frameEvents;

    /// <summary>The frames as pictures, once the clip has played; none for a number that the sheet doesn't have.</summary>
    internal Sprite?[]? pictures;

    /// <summary>Of the portrait's view, in units.</summary>
    public Vector2 GetPortraitTransformSize() =>
        new(MathF.Round(portraitSize.x * portraitScale), MathF.Round(portraitSize.y * portraitScale));

    public override string ToString() =>
        $"name: {name} / frames {string.Concat(frames.Select(static f => f + " "))} / fps {fps} / type {type} / loopStart {loopStart}";
}
