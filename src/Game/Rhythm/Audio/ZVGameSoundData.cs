namespace Zomvara;

/// <summary>File, volume, pitch and side of one of the game's sounds.</summary>
public record struct ZVGameSoundData(
    GameSoundType type,
    string filename,
    float volume,
    float minPitch = 1,
    float maxPitch = 1,
    float pan = 0
);
