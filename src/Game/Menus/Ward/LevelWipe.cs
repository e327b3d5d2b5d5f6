namespace Zomvara;

/// <summary>Covers the whole screen with black on the way into a level: from the edges to the middle, in the shape of a heart.</summary>
public sealed class LevelWipe : ZVBase
{
    private const string CutoffID = "_Cutoff";

    private SimpleBlit blit = null!;

    public static LevelWipe Make(Transform parent)
    {
        var camera = MenuStage.MakeCamera("WipeCamera", 50, ZVLayer.VirtualWindowDance);
        camera.clear = CameraClear.Nothing;
        camera.transform.SetParent(parent);
        camera.enabled = false;
        var blit = camera.gameObject.AddComponent<SimpleBlit>();
        return camera.gameObject.AddComponent<LevelWipe>(wipe => wipe.blit = blit);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        blit.material.SetTexture("_TransitionTex", DrawHeart());
        blit.material.SetFloat(CutoffID, 0);
    }

    /// <param name="distort">What is left of the picture turns like water in a drain.</param>
    public void Close(float seconds, bool distort)
    {
        GetComponent<Camera>()!.enabled = true;
        var material = blit.material;
        material.SetFloat("_Distort", distort ? 1 : 0);
        Tween.To(() => 0f, value => material.SetFloat(CutoffID, value), 1, seconds, new() { unscaled = true, target = this });
    }

    /// <summary>Draws a map that is dark at the edges and light in the middle: dark parts are covered first.</summary>
    private static Texture2D DrawHeart()
    {
        const int Width = 352;
        const int Height = 198;
        const float Reach = 2.6f;
        var map = new Texture2D(Width, Height) { name = "HeartWipe" };
        for (var y = 0; y < Height; y++)
        for (var x = 0; x < Width; x++)
        {
            var (across, up) = ((x - Width / 2f) / (Height / 2f), (Height / 2f - y) / (Height / 2f) + 0.2f);
            // The distance in a heart: its upper edge bends down in the middle.
            var bent = up * 1.15f - MathF.Sqrt(MathF.Abs(across)) * 0.6f;
            var late = 1 - MathF.Min(MathF.Sqrt(across * across + bent * bent) / Reach, 1);
            map.SetPixel(x, y, new Color(late, late, late));
        }
        return map;
    }
}
