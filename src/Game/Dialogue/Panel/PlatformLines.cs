namespace Zomvara;

/// <summary>Chooses the lines of a story for the player's device: a line may name the devices that it is for.</summary>
public static class PlatformLines
{
    private static readonly string[] all =
    [
        ZVInk.SwitchToken,
        ZVInk.XboxToken,
        ZVInk.GamepadToken,
        ZVInk.DesktopToken,
        ZVInk.MobileToken,
        ZVInk.BoothToken,
        ZVInk.CustomButtonToken,
        ZVInk.OnePlayerModeToken,
        ZVInk.TwoPlayerModeToken,
    ];

    /// <summary>The tokens that fit this device and this number of players.</summary>
    public static List<string> Current()
    {
        List<string> tokens = [DeviceToken()];
        if (ZVC.booth)
            tokens.Add(ZVInk.BoothToken);
        tokens.Add(GC.twoPlayerMode ? ZVInk.TwoPlayerModeToken : ZVInk.OnePlayerModeToken);
        return tokens;
    }

    private static string DeviceToken()
    {
        if (scnBase.isSwitch)
            return ZVInk.SwitchToken;
        if (scnBase.isXbox)
            return ZVInk.XboxToken;
        if (scnBase.isMobile)
            return ZVInk.MobileToken;
        if (scnBase.isGamepad)
            return ZVInk.GamepadToken;
        return scnBase.isCustomButton ? ZVInk.CustomButtonToken : ZVInk.DesktopToken;
    }

    /// <summary>The line without its tokens, or null if it is not for this device. "[!NX]" leaves a line out on that device only.</summary>
    public static string? Filter(string line, List<string> current)
    {
        if (current.Exists(token => line.Contains(token.Insert(1, "!"), StringComparison.Ordinal)))
            return null;
        if (line.StartsWith("[!", StringComparison.Ordinal))
            line = line[(line.IndexOf(']') + 1)..];
        if (Array.Exists(all, token => line.Contains(token, StringComparison.Ordinal)))
        {
            if (!current.Exists(token => line.Contains(token, StringComparison.Ordinal)))
                return null;
            foreach (var token in current)
                line = line.Replace(token, "");
        }
        return line.Trim();
    }
}
