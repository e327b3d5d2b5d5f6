using Zomvara;

namespace ZVLevelEditor;

/// <summary>What conditions need to know about the running level.</summary>
public interface ILevelState : ILevelVariables
{
    /// <summary>The results of all judged hits of a row, oldest first; of all rows for -1.</summary>
    IReadOnlyList<OffsetType> HitsOfRow(int row);

    Rank CurrentRank { get; }
    int ButtonPressCount { get; }
    bool ReducedFlash { get; }
    bool TwoPlayerMode { get; }
    bool NarrationEnabled { get; }
    SystemLanguage Language { get; }
    SystemLanguage VoiceLanguage { get; }

    /// <summary>The story level is passed in the current save slot.</summary>
    bool Passed(Level level);

    bool IsBooth { get; }
    bool VuzuzLeaves { get; }
}
