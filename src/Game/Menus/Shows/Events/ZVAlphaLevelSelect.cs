/*
 * Shows one level name at a time, steps through the list with keys or arrow buttons and starts the
 * level on view. Register's function builds the page first, because OnStart already writes to
 * levelName. Keys and buttons end in the same methods, and Step is the one place that moves the
 * index and rewrites the name.
 */
namespace Zomvara;

/// <summary>The developers' list of all built-in levels. No menu leads here: "--scene scnAlphaLevelSelect" does.</summary>
public sealed class ZVAlphaLevelSelect : scnBase
{
    /// <summary>
    /// Enum.GetValues sorts by value, so the list follows the numbers of the levels and not their
    /// names.
    /// </summary>
    private static readonly Level[] mLevels = [.. Enum.GetValues<Level>().Where(static l => l is not (Level.None or Level.Custom))];

    public Text levelName = null!;
    public Toggle autoplayToggle = null!;
    private int mLevelIndex;

    public Level selected => mLevels[mLevelIndex];

    internal static void Register() =>
        Scenes.Register(
            GC.SceneAlphaLevelSelect,
            static () =>
            {
                var scene = MenuStage.Make<ZVAlphaLevelSelect>(GC.SceneAlphaLevelSelect, Theme.Ink);
                scene.Build(MenuStage.Page(MenuStage.MakeCanvas(scene).transform, "List"));
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        // IndexOf gives -1 for a level that isn't in the list, such as None or Custom; Max turns
        // that into the first entry.
        currentLevelSelect = GC.SceneAlphaLevelSelect;
        // After a level, its name is shown again.
        mLevelIndex = Math.Max(0, Array.IndexOf(mLevels, LevelSelector.LevelFromString(scnGame.internalIdentifier)));
        // A step of 0 keeps the index and just writes the name.
        Step(0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ZVInput.leftPress)
            GoToPreviousLevel();
        else if (ZVInput.rightPress)
            GoToNextLevel();
        else if (ZVInput.anyPlayerPress)
            PlayLevel();
        else if (ZVInput.cancelPress)
            GoToMainMenu();
    }

    public void GoToPreviousLevel() => Step(-1);

    public void GoToNextLevel() => Step(1);

    public void PlayLevel()
    {
        Log.Info(selected.ToString());
        GoToLevelWithEnum(selected);
        // Going to another scene switches it off.
        DebugSettings.instance.Auto = autoplayToggle.isOn;
    }

    private void Step(int way)
    {
        // Adding the length keeps the remainder from going negative: with 10 levels, a step back
        // from 0 gives 9, and a step on from 9 gives 0.
        mLevelIndex = (mLevelIndex + way + mLevels.Length) % mLevels.Length;
        MenuWords.Set(levelName, selected.ToString(), scale: 2);
    }

    private void Build(Transform page)
    {
        levelName = MenuWords.Make(page, "LevelName", 50, 70, 252, Theme.Yellow, height: 26);
        AddButton("◀", 10, 68, 32, GoToPreviousLevel);
        AddButton("▶", 310, 68, 32, GoToNextLevel);
        AddButton("Play", 136, 120, 80, PlayLevel);
        autoplayToggle = UI.Switch(page, "Autoplay", DebugSettings.instance.Auto);
        autoplayToggle.canBeSelected = false;
        var size = autoplayToggle.rectTransform.sizeDelta;
        autoplayToggle.rectTransform.Put(TextAnchor.UpperLeft, 180, -154, size.X, size.Y);
        UI.Label(page, "Autoplay", color: Theme.Paper).rectTransform.Put(TextAnchor.UpperLeft, 130, -156, 48, 12);

        // Keys do the same, and a selected button would answer them too.
        void AddButton(string text, float x, float y, float width, Action action)
        {
            var button = UI.Button(page, text, action);
            button.canBeSelected = false;
            // Callers give y as a distance down from the top, while Put counts upwards, hence the
            // minus.
            button.rectTransform.Put(TextAnchor.UpperLeft, x, -y, width, UI.ButtonHeight);
        }
    }
}
