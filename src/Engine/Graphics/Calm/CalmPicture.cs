namespace Zomvara.Engine;

/// <summary>
/// The picture of one window for a player who wants it calm. Where much of it flickers, a mixture of the last pictures is shown instead, in
/// which the flicker can't be seen. All other pictures stay as they are.
/// </summary>
internal sealed class CalmPicture
{
    /// <summary>Long enough that less than a tenth is left of three flashes a second from black to white, or from red to blue.</summary>
    private const float MixtureSeconds = 1.2f;

    private readonly FlickerWatch watch = new();
    private readonly Material measuring = new("Brightness");
    private readonly RenderTexture spots = new(FlickerWatch.SpotsAcross, FlickerWatch.SpotsDown) { name = "Brightness" };
    private readonly byte[] values = new byte[FlickerWatch.SpotsAcross * FlickerWatch.SpotsDown * 4];
    private readonly LateReading reading;

    private readonly Material mixing = new("Mixture");
    private readonly Texture2D softness = new(FlickerWatch.Columns, FlickerWatch.Rows)
    {
        name = "Softness",
        filter = TextureFilter.Bilinear,
    };
    private RenderTexture? shown;

    public CalmPicture() => reading = GraphicsDevice.NewReading(values.Length);

    /// <summary>Returns what the window shows for the next picture of the game.</summary>
    public Texture Soften(Texture picture, float seconds)
    {
        while (reading.Take(values))
            watch.See(values);
        watch.Advance(seconds);
        GraphicsDevice.Blit(picture, spots, measuring);
        GraphicsDevice.Read(spots, reading);
        if (watch.softens)
            return Mix(picture, seconds);
        ForgetShown();
        return picture;
    }

    public void Release()
    {
        reading.Delete();
        spots.Release();
        softness.FreeCopy();
        ForgetShown();
    }

    private RenderTexture Mix(Texture picture, float seconds)
    {
        SetSoftness();
        // Eight bits a colour are too few for a mixture that takes over only a little of each picture.
        var next = GraphicsDevice.GetTemporary(picture.width, picture.height, halfFloat: true);
        mixing.SetFloat("_Kept", MathF.Exp(-seconds / MixtureSeconds));
        mixing.SetTexture("_Shown", shown ?? picture);
        mixing.SetTexture("_Softness", softness);
        GraphicsDevice.Blit(picture, next, mixing);
        ForgetShown();
        return shown = next;
    }

    private void SetSoftness()
    {
        for (var i = 0; i < watch.Softness.Length; i++)
        {
            // The graphics card counts rows from the bottom up.
            var (x, y) = (i % FlickerWatch.Columns, FlickerWatch.Rows - 1 - i / FlickerWatch.Columns);
            var soft = watch.Softness[i];
            softness.SetPixel(x, y, new Color(soft, soft, soft));
        }
        softness.Apply();
    }

    private void ForgetShown()
    {
        if (shown is not null)
            GraphicsDevice.ReleaseTemporary(shown);
        shown = null;
    }
}
