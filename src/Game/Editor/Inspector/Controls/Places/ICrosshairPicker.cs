using System.Numerics;

namespace ZVLevelEditor;

/// <summary>Takes its value from the game's picture: the author points at it and clicks.</summary>
public interface ICrosshairPicker
{
    /// <param name="share">The place in the picture, from the lower left (0, 0) to the upper right (1, 1).</param>
    void TakePoint(Vector2 share);
}
