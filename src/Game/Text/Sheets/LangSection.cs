namespace Tabulo;

/// <summary>The files that texts lie in.</summary>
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
