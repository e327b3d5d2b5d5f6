using ZVLevelEditor;

namespace Zomvara;

/// <summary>Where the panels of a comic hang: the owl's on the left, the parrot's on the right, or one over the whole page.</summary>
public enum StoryMode
{
    Left,
    Right,
    Large,
}

/// <summary>
/// A parrot loves an owl, and can only repeat her. They live in a comic: each press hangs the next panel of a story, and a miss hangs it
/// crooked. The file of a panel is named after its story, the letter of its place and its number, like "cafe_B3.png".
/// </summary>
public sealed class Level_MeetAndTweet(ZVLevelData data) : LevelBase(data)
{
    // Panels are drawn larger than they are shown.
    private const float PanelScale = 0.5f;
    private const float LargePanelScale = 0.25f;
    private const int WobbleDivisor = 10000;
    private const int FirstComicRoom = 1;

    public string currentStory = "";
    public StoryMode currentMode;
    public int currentIndex;
    public int individualWrenIndex;
    public int individualCockatielIndex;
    public List<LevelEvent_MakeSprite> spriteData = [];

    public override IEnumerator<Wait> LoadBigAssets()
    {
        spriteData = data!.sprites;
        yield break;
    }

    // One story, whose panels hang in one place

    [LevelCall]
    public void SetCurrentStory(string story, bool leftSide, int index)
    {
        currentStory = story;
        currentMode = SideOf(leftSide);
        currentIndex = index;
    }

    [LevelCall]
    public void SetCenterStory(string story, int index)
    {
        currentStory = story;
        currentMode = StoryMode.Large;
        currentIndex = index;
    }

    [LevelCall]
    public void AdvanceCurrentStory() => currentIndex++;

    [LevelCall]
    public void SwapCurrentStory(bool reset)
    {
        currentMode = currentMode == StoryMode.Left ? StoryMode.Right : StoryMode.Left;
        if (reset)
            currentIndex = 1;
    }

    [LevelCall]
    public void ShowCurrentStory() => ShowStory(currentStory, currentMode, currentIndex);

    [LevelCall]
    public void MistakeCurrentStory(float minAngle, float maxAngle, float minShift, float maxShift) =>
        ShowMistake(currentStory, currentMode, currentIndex, minAngle, maxAngle, minShift, maxShift);

    [LevelCall]
    public void ClearCurrentStory() => ClearStory(currentStory);

    // One story that both tell: each goes on with panels of their own

    [LevelCall]
    public void SetIndividualStory(string story)
    {
        currentStory = story;
        individualWrenIndex = individualCockatielIndex = 1;
    }

    [LevelCall]
    public void ShowIndividualStory(bool leftSide) => ShowStory(currentStory, SideOf(leftSide), IndividualIndex(leftSide));

    [LevelCall]
    public void MistakeIndividualStory(bool leftSide, float minAngle, float maxAngle, float minShift, float maxShift) =>
        ShowMistake(currentStory, SideOf(leftSide), IndividualIndex(leftSide), minAngle, maxAngle, minShift, maxShift);

    [LevelCall]
    public void AdvanceIndividualStory(bool leftSide)
    {
        if (leftSide)
            individualWrenIndex++;
        else
            individualCockatielIndex++;
    }

    // Any panel

    [LevelCall]
    public void ShowStory(string story, StoryMode storyMode, int index) => ShowPanel(story, storyMode, index);

    /// <summary>Shows a panel turned and moved by chance, to either side.</summary>
    [LevelCall]
    public void ShowMistake(string story, StoryMode storyMode, int index, float minAngle, float maxAngle, float minShift, float maxShift)
    {
        if (ShowPanel(story, storyMode, index) is not { } panel)
            return;
        panel.angle = ToEitherSide(minAngle, maxAngle);
        panel.transform.x += ToEitherSide(minShift, maxShift);
        panel.transform.y += ToEitherSide(minShift, maxShift);
    }

    /// <summary>Also clears stories whose names begin with this one.</summary>
    [LevelCall]
    public void ClearStory(string story)
    {
        foreach (var panel in spriteData)
            if (panel.filename?.StartsWith(story, StringComparison.Ordinal) == true)
                SpriteOf(panel)?.gameObject.SetActive(false);
    }

    /// <summary>The rooms behind the rows tremble.</summary>
    [LevelCall]
    public void SetWobble(int wobblePerc)
    {
        for (var i = FirstComicRoom; i < game.rooms.Length; i++)
            game.rooms[i].quadMaterial?.SetFloat("_Wobble", (float)wobblePerc / WobbleDivisor);
    }

    private CustomSprite? ShowPanel(string story, StoryMode mode, int index)
    {
        var file = $"{story}_{LetterOf(mode)}{index}.png";
        if (spriteData.Find(s => s.filename == file) is not { } found || SpriteOf(found) is not { } panel)
        {
            Log.Info("Decoration is null???");
            return null;
        }
        Log.Info($"showing story: {story}, {mode}, {index}, gameObject: {panel.gameObject.name}");
        panel.transform.localScale = new(mode == StoryMode.Large ? LargePanelScale : PanelScale);
        panel.gameObject.SetActive(true);
        return panel;
    }

    private CustomSprite? SpriteOf(LevelEvent_MakeSprite panel) => sprites.GetValueOrDefault(panel.spriteId ?? "");

    private int IndividualIndex(bool leftSide) => leftSide ? individualWrenIndex : individualCockatielIndex;

    private static StoryMode SideOf(bool leftSide) => leftSide ? StoryMode.Left : StoryMode.Right;

    private static char LetterOf(StoryMode mode) =>
        mode switch
        {
            StoryMode.Right => 'B',
            StoryMode.Large => 'C',
            _ => 'A',
        };

    private static float ToEitherSide(float min, float max)
    {
        var amount = RXRandom.Range(min, max);
        return RXRandom.Range(-1f, 1f) < 0 ? -amount : amount;
    }
}
