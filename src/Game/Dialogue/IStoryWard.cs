namespace Zomvara;

/// <summary>What stories can do in the ward, where the player chooses levels. Its scene answers to this.</summary>
public interface IStoryWard
{
    /// <summary>Machines do the staff's work while Vuzuz is away.</summary>
    bool doingRobots { get; }

    void ShakeCamera();
    void CancelSongCall();
    void RestartMusic();
    void StartAmbiences(float fadeDuration);
    void StopAmbiences(float fadeDuration);
    void MoveVuzuzToVendingMachine();

    /// <summary>Shows who has been under the sheet on the top floor.</summary>
    void LiftSheet();

    /// <summary>From where in the picture somebody speaks; null gives him a portrait.</summary>
    SpeakerPlace? PlaceOf(Character speaker);
    void DoAthleteWardTransition();
    void DoAct5Intro();

    /// <summary>Tests the player's reflexes again.</summary>
    void GoToAlarmClock();
}
