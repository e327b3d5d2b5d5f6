/*
 * Shows images in front of each listed room on the beat, or hides that layer if there are none.
 * Prepare must have filled textures before Run's callbacks read them.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetForeground
{
    private Texture2D?[] textures = [];

    public override IEnumerator<Wait> Prepare()
    {
        // Loaded once and shared by all the rooms.
        textures = ZVEditorUtils.LoadLevelTextures(image);
        return base.Prepare();
    }

    public override void Run()
    {
        foreach (var room in rooms)
            RunOnBeat(() =>
            {
                // The layer keeps its last images until told otherwise, hence the explicit Hide.
                // For the first pulse, beat 1 becomes 0.
                var layer = Vfx.GetForegroundTextureLayer(room);
                if (textures.Length == 0)
                    layer.Hide();
                else
                    layer.Show(
                        new TextureLayer(textures, contentMode, color.ToColor(), fps)
                        {
                            Tiling = tilingType,
                            Speed = speed,
                            Seconds = Seconds(duration),
                            Ease = ease,
                            PulseEvery = interval,
                            FirstPulse = beat - 1,
                        }
                    );
            });
    }
}
