namespace Zomvara;

/// <summary>Shortcuts to the constants, and the rule for how windows move now.</summary>
public static class ZVC
{
    public static bool pauseEditorAtTheEndOfThisFrame;

    public static ZVConstants data => ZVConstants.data;

    /// <summary>A show-floor build. The menus switch it; it is not saved.</summary>
    public static bool booth
    {
        get => data.booth;
        set => data.booth = value;
    }

    public static bool retrieveEnglishOnly
    {
        get => data.retrieveEnglishOnly;
        set => data.retrieveEnglishOnly = value;
    }
    public static bool retrieveKoreanOnly
    {
        get => data.retrieveKoreanOnly;
        set => data.retrieveKoreanOnly = value;
    }
    public static bool retrieveChineseOnly
    {
        get => data.retrieveChineseOnly;
        set => data.retrieveChineseOnly = value;
    }
    public static bool compileOnlyLastImportedInk
    {
        get => data.compileOnlyLastImportedInk;
        set => data.compileOnlyLastImportedInk = value;
    }

    public static WindowMovement windowMovement
    {
        get
        {
            if (scnBase.isMobile || scnBase.isXbox)
                return WindowMovement.Simulate;
            return ZVBase.editorMode ? Persistence.GetLevelEditorWindowMovement() : DebugSettings.instance.WindowMovement;
        }
        set => DebugSettings.instance.WindowMovement = value;
    }

    public static bool windowDance => windowMovement != WindowMovement.Off;

    /// <summary>Applies and saves the player's choice of how windows may move.</summary>
    public static void UpdateWindowMovement(WindowMovement movement)
    {
        windowMovement = movement;
        // In the editor, the level beside it has a choice of its own, which is not the player's.
        Persistence.SetWindowMovement(movement);
        PlatformHelper.instance?.ResetWindowStageValues();
        Persistence.generalPrefs.Save();
    }

    internal static void ResetStatics() => pauseEditorAtTheEndOfThisFrame = false;
}
