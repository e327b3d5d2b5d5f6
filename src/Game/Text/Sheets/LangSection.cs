namespace Tabulo;

/// <summary>The files that hold the texts, by subject.</summary>
public enum LangSection
{
    Translations,
    Levels,
    Gameplay,
    LevelSelect,
    CustomLevelSelect,
    LevelEditor,
    Enums,
    LevelDescriptions,
    Spoiler,
    Credits,
    CustomMethods,
}
