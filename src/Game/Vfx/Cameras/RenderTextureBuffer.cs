namespace Zomvara;

/// <summary>Recorded pictures, numbered from the first that was ever recorded. The oldest ones go when nobody needs them any more.</summary>
public sealed class RenderTextureBuffer
{
    private const int Scale = 2;

    private readonly List<RenderTexture> renderTextures = [];
    private readonly Dictionary<int, int> framesInUse = [];

    /// <summary>The number of the oldest picture that is still there.</summary>
    private int apparentOffset;

    /// <summary>The number that the next picture will get.</summary>
    public int Count => renderTextures.Count + apparentOffset;

    public int Kept => renderTextures.Count;

    public RenderTexture this[int index] =>
        index < apparentOffset || index >= Count
            ? throw new ArgumentOutOfRangeException(nameof(index), $"There is no picture {index}: {apparentOffset} to {Count - 1} are kept")
            : renderTextures[index - apparentOffset];

    public static RenderTexture NewFrame() =>
        GraphicsDevice.GetTemporary(Scale * scrVfxControl.CanvasWidth, Scale * scrVfxControl.CanvasHeight);

    public RenderTexture EnqueueNewRenderTexture()
    {
        var texture = NewFrame();
        renderTextures.Add(texture);
        return texture;
    }

    /// <summary>Somebody needs the pictures from this one on.</summary>
    public void MarkFrameUsed(int frameIndex) => framesInUse[frameIndex] = framesInUse.GetValueOrDefault(frameIndex) + 1;

    public void MarkFrameUnused(int frameIndex)
    {
        if (!framesInUse.TryGetValue(frameIndex, out var users))
            throw new ArgumentOutOfRangeException(nameof(frameIndex), $"{frameIndex} is not currently marked as used.");
        if (users > 1)
            framesInUse[frameIndex] = users - 1;
        else
            framesInUse.Remove(frameIndex);
    }

    public void ReleaseUnused()
    {
        var free = framesInUse.Count > 0 ? framesInUse.Keys.Min() - apparentOffset : renderTextures.Count;
        for (var i = 0; i < free; i++)
            GraphicsDevice.ReleaseTemporary(renderTextures[i]);
        renderTextures.RemoveRange(0, free);
        apparentOffset += free;
    }

    public void ReleaseAll()
    {
        apparentOffset += renderTextures.Count;
        foreach (var texture in renderTextures)
            texture.Release();
        renderTextures.Clear();
    }
}
