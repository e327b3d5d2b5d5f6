using System.Text.Json;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>What a character is made of: its description and its pictures, whose frames lie beside and below each other.</summary>
public class CustomAnimationData
{
    /// <summary>A run of frames: so many a second, or (0 or less) four a beat.</summary>
    public sealed record Clip(string name, int[] frames, float fps, string loop);

    public string name = "";
    public Texture? texture, outlineTexture, glowTexture, freezeTexture;
    public int width = 1, height = 1;
    public Dictionary<string, Clip> clips = new(StringComparer.OrdinalIgnoreCase);

    public void Setup(string? json, Texture? main, Texture? outline, Texture? glow, Texture? freeze)
    {
        (texture, outlineTexture, glowTexture, freezeTexture) = (main, outline, glow, freeze);
        if (json is null) return;
        using var description = JsonDocument.Parse(json);
        var root = description.RootElement;
        if (root.TryGetProperty("name", out var n)) name = n.GetString() ?? "";
        if (root.TryGetProperty("size", out var size)) (width, height) = (size[0].GetInt32(), size[1].GetInt32());
        foreach (var clip in root.GetProperty("clips").EnumerateArray())
        {
            var frames = clip.GetProperty("frames").EnumerateArray().Select(static f => f.GetInt32()).ToArray();
            var made = new Clip(clip.GetProperty("name").GetString()!, frames, clip.GetProperty("fps").GetSingle(), clip.GetProperty("loop").GetString()!);
            if (frames.Length > 0) clips.TryAdd(made.name, made);
        }
    }
}
