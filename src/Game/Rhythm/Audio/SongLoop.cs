/*
 * Repeats a clip through a streaming clip of the same length: OnAudioRead fills each buffer from
 * position, which wraps at the end of the clip, so one buffer can hold its last and first samples.
 */
namespace Zomvara;

/// <summary>Repeats a clip without a gap.</summary>
public sealed class SongLoop : Component
{
    public AudioClip clip = null!;
    public AudioSource audioSource = null!;
    public int samplesRead;

    private int position;

    public void OnAudioRead(float[] data)
    {
        for (samplesRead = 0; samplesRead < data.Length; )
        {
            var frames = clip.CopyReady(data.AsSpan(samplesRead), position);
            // No data is ready yet. Waiting here would hold up the audio callback, so the rest
            // becomes silence and position stays where it is.
            if (frames == 0)
                break;
            // CopyReady counts frames, the buffer single values: 512 stereo frames fill 1024
            // places.
            samplesRead += frames * clip.Channels;
            position = (position + frames) % clip.Samples;
        }
        Array.Clear(data, samplesRead, data.Length - samplesRead);
    }

    public void OnAudioSetPosition(int newPosition) => samplesRead = newPosition;

    protected override void OnStart()
    {
        base.OnStart();
        if (!Audio.NotesOnly)
            _ = clip.Load();
        audioSource.clip = AudioClip.CreateStreaming(
            clip.Name,
            clip.Samples,
            clip.Channels,
            clip.Frequency,
            OnAudioRead,
            OnAudioSetPosition
        );
        audioSource.loop = true;
        audioSource.Play();
    }
}
