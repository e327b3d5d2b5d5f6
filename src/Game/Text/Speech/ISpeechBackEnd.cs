namespace Zomvara;

/// <summary>One way to turn a text into speech. None of it may hold the game up.</summary>
public interface ISpeechBackEnd
{
    void Speak(string msg);
    void Stop();
    bool IsSpeaking();
}
