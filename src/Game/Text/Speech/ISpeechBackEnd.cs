namespace Zomvara;

/// <summary>Turns texts into speech. No method may block the game.</summary>
public interface ISpeechBackEnd
{
    void Speak(string msg);
    void Stop();
    bool IsSpeaking();
}
