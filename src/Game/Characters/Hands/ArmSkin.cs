namespace Zomvara;

/// <summary>How an arm looks: four colours and a drawing on the sleeve. A player's colours travel in the drawing's last column.</summary>
public class ArmSkin : ZVClass
{
    public const int width = 262;
    public const int height = 20;
    public const int factor = 2;
    public const int textureWidth = width * factor;
    public const int textureHeight = height * factor;

    /// <summary>Saves are also passed on, and every drawing stays in memory. One of the game's own has 21,000 pixels.</summary>
    private const int MaxPixels = 1_000_000;

    private const float Clear = 0.01f;

    // The band on a sleeve that nobody has painted yet: its rows, the column where its second colour begins, and its cut corners.
    private const int BandTop = 9;
    private const int BandBottom = 30;
    private const int BandChange = 288;
    private const int BandCorner = 6;
    private static readonly Color bandColor = new(0.85f, 0.68f, 0.56f, 1);

    /// <summary>-1 is the slot of the moment.</summary>
    public int slot = -1;
    public ZVPlayer player;
    public Color sleeveColor;
    public Color skinColor;
    public Color nailsColor;

    /// <summary>By how much the palm is lighter than the skin, 0 to 1.</summary>
    public float palmLightness;
    public Texture2D? drawing;

    /// <summary>The last drawing that the player made for this sleeve and didn't save.</summary>
    public Texture2D? abandonedDrawing;
    public bool loaded;

    /// <summary>Another program held the file when it was to be read, so its drawing is unknown.</summary>
    private bool isUnread;

    /// <summary>The arm of somebody in the story.</summary>
    public ArmSkin(Color sleeveColor, Color skinColor, Color nailsColor, float palmLightness)
    {
        this.sleeveColor = sleeveColor;
        this.skinColor = skinColor;
        this.nailsColor = nailsColor;
        this.palmLightness = palmLightness;
    }

    /// <summary>A player's, as it is before anything was painted.</summary>
    public ArmSkin(int slot, ZVPlayer player)
    {
        this.slot = slot;
        this.player = player;
        var (colors, place) = (ZVConstants.data, slot == -1 ? Persistence.currentSlotIndex : slot);
        var first = player == ZVPlayer.P1;
        skinColor = colors.skinColors[(first ? colors.defaultP1SkinColor : colors.defaultP2SkinColor)[place]];
        sleeveColor = colors.sleeveColors[(first ? colors.defaultP1SleeveColor : colors.defaultP2SleeveColor)[place]];
        nailsColor = colors.nailColors[(first ? colors.defaultP1NailColor : colors.defaultP2NailColor)[place]];
        palmLightness = (first ? colors.defaultP1PalmLightness : colors.defaultP2PalmLightness)[place];
    }

    /// <summary>The file of the sleeve's drawing; slot -1 is the current one.</summary>
    public static string GetDrawingPath(ZVPlayer player, int slot) =>
        Path.Combine(PlayerPrefsJson.GetFileFolderPath(), $"scribble{player}_{(slot == -1 ? Persistence.currentSlotIndex : slot)}.png");

    public void Load()
    {
        if (loaded)
            return;
        loaded = true;
        isUnread = !TryRead(GetDrawingPath(player, slot), out var saved);
        if (isUnread)
        {
            drawing = CreateDefaultDrawing();
            return;
        }
        if (saved is null)
        {
            drawing = CreateDefaultDrawing();
            Save(drawing, sleeveColor, skinColor, nailsColor, palmLightness);
            return;
        }
        drawing = saved;
        sleeveColor = ColorAt(saved, 0).WithAlpha(1);
        skinColor = ColorAt(saved, 1).WithAlpha(1);
        if (ColorAt(saved, 2) is { a: > 0 } nails)
            nailsColor = nails;
        palmLightness = ColorAt(saved, 3).a;
    }

    public void Reload()
    {
        loaded = false;
        Load();
    }

    /// <summary>Tries again to read a drawing that could not be read before.</summary>
    public void LoadUnread()
    {
        if (isUnread || !loaded)
            Reload();
    }

    /// <summary>Saves a new look and takes it on. False, and nothing changes, when the file can't be written.</summary>
    public bool Save(Texture2D? texture, Color sleeveColor, Color skinColor, Color nailsColor, float palmLightness)
    {
        texture ??= new Texture2D(textureWidth, textureHeight);
        Color[] colors = [sleeveColor, skinColor, nailsColor, Color.white.WithAlpha(palmLightness)];
        for (var row = 0; row < colors.Length; row++)
            texture.SetPixel(texture.width - 1, row, colors[row]);
        texture.Apply();
        var path = GetDrawingPath(player, slot);
        // A drawing that nobody has seen is never overwritten.
        if (isUnread && ZVFile.Exists(path) && !SetAside(path, "another program held it"))
            return false;
        isUnread = false;
        if (!SafeFile.TryWrite(path, PictureFile.EncodePng(texture.Pixels, texture.width, texture.height)))
            return false;
        drawing = texture;
        this.sleeveColor = sleeveColor;
        this.skinColor = skinColor;
        this.nailsColor = nailsColor;
        this.palmLightness = palmLightness;
        return true;
    }

    public static bool IsEmptyDrawing(Texture2D? texture)
    {
        if (texture is not { width: > 1, height: > 1 })
            return true;
        var pixels = texture.Pixels;
        for (var i = 3; i < pixels.Length; i += 4)
            if (pixels[i] > Clear * 255)
                return false;
        return true;
    }

    public static Texture2D CreateDefaultDrawing()
    {
        var texture = new Texture2D(textureWidth, textureHeight);
        for (var y = BandTop; y <= BandBottom; y++)
        {
            var cut = 2 * Math.Max(0, BandCorner - Math.Min(y - BandTop, BandBottom - y));
            for (var x = cut; x <= textureWidth - 2 - cut; x++)
                texture.SetPixel(x, y, x < BandChange ? bandColor : Color.white);
        }
        return texture;
    }

    public override string ToString() => $"skin: {skinColor}, sleeve: {sleeveColor}, texture {drawing is not null}";

    /// <summary>Reads a drawing, or null if there is none. A damaged file is renamed. False when the file can't be opened now.</summary>
    private static bool TryRead(string file, out Texture2D? saved)
    {
        saved = null;
        if (!ZVFile.Exists(file))
            return true;
        try
        {
            var pixels = PictureFile.ReadPixels(file, out var wide, out var high, MaxPixels);
            saved = new Texture2D(wide, high, () => pixels);
            if (IsEmptyDrawing(saved))
                saved = null;
            return true;
        }
        catch (InvalidDataException e)
        {
            return SetAside(file, e.Message);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ArmSkin] {Path.GetFileName(file)} cannot be opened now: {e.Message}");
            return false;
        }
    }

    private static bool SetAside(string file, string why)
    {
        var aside = Path.Combine(Path.GetDirectoryName(file)!, $"corrupted_{DateTime.Now:yyyy-MM-dd_HH-mm-ss}_{Path.GetFileName(file)}");
        try
        {
            File.Move(file, aside);
            Log.Warning($"[ArmSkin] {Path.GetFileName(file)} cannot be used ({why}); it was kept as {Path.GetFileName(aside)}");
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[ArmSkin] {Path.GetFileName(file)} cannot be used ({why}) nor renamed: {e.Message}");
            return false;
        }
    }

    private static Color ColorAt(Texture2D texture, int row) => texture.GetPixel(texture.width - 1, row);
}
