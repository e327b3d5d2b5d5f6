using Zomvara.Engine;

namespace Zomvara;

/// <summary>What a character is made of: its description and its pictures.</summary>
public class CustomAnimationData
{
    public string name = "";
    public Texture? texture, outlineTexture, glowTexture, freezeTexture;

    public void Setup(string? json, Texture? main, Texture? outline, Texture? glow, Texture? freeze) =>
        (texture, outlineTexture, glowTexture, freezeTexture) = (main, outline, glow, freeze);
}
