namespace Zomvara;

/// <summary>How one of the game's own sounds plays.</summary>
public record struct ZVGameSoundData(
    GameSoundType type,
    string filename,
    float volume,
    float minPitch = 1,
    float maxPitch = 1,
    float pan = 0
);
