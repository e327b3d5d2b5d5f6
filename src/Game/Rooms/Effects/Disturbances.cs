namespace Zomvara;

/// <summary>Flickering pictures before everything else that a camera shows: noise and glitches.</summary>
/// <param name="room">-1 for the whole screen.</param>
public sealed class Disturbances(int room)
{
    private const int Order = 200;

    private static readonly Dictionary<ZVThemeFX, (string Picture, int[] Frames)> pictures = new()
    {
        [ZVThemeFX.Noise] = ("Noise", [0, 1, 2, 3]),
        [ZVThemeFX.GlitchObstruction] = ("Glitch", [0, 1]),
    };

    private readonly Dictionary<ZVThemeFX, Background> made = [];

    /// <summary>The layer of such an effect. It is made hidden.</summary>
    public Background LayerOf(ZVThemeFX fx)
    {
        if (made.TryGetValue(fx, out var known))
            return known;
        var (picture, frames) = pictures[fx];
        var layer = ZVBase.Vfx.AddBgSingle(picture, frames, 0, room, isForeground: true).SetRoom(room).SetBackgroundOrder(Order);
        layer.gameObject.AddComponent<Flicker>(flicker => flicker.setFps = fps => layer.fps = fps);
        if (room == scrVfxControl.TopCameraIndex)
            layer.SetLayer(GC.GameHUDLayer);
        layer.visible = false;
        return made[fx] = layer;
    }

    /// <summary>False for an effect that is none of these.</summary>
    public bool Show(ZVThemeFX fx, bool on)
    {
        if (!pictures.ContainsKey(fx))
            return false;
        if (on || made.ContainsKey(fx))
            LayerOf(fx).visible = on;
        return true;
    }
}
