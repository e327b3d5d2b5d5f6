/*
 * Fills a character record from the JSON text of its description. LoadFromJson parses the text and
 * hands the top object to Read, which takes the names and the frame size, gathers defaults that
 * clips may override, and then lets ReadClip build each clip. Problems take two ways: missing keys
 * and wrong lengths are added to jsonErrors and reading goes on, while a FormatException ends it
 * and leaves what was read so far. The main sheet must be set beforehand, because a frame size of
 * 0 is taken from it.
 */
using System.Numerics;

namespace Zomvara;

// The description of a character. Players write these: problems are collected, and reading goes on wherever there is a default.
public sealed partial class CustomAnimationData
{
    /// <summary>No description needs a tenth of this; a longer text is no description.</summary>
    private const int LongestText = 1_000_000;

    /// <summary>
    /// Replaces the whole portrait size when either side is below 1: 0 by 80 becomes 25 by 30, not
    /// 25 by 80.
    /// </summary>
    private static readonly Vector2 smallestPortrait = new(25, 30);
    private const float UsualPortraitScale = 2;

    /// <summary>
    /// Only the errors and the clips are emptied first; a field that the text doesn't reach keeps
    /// its earlier value.
    /// </summary>
    public void LoadFromJson(string text)
    {
        jsonErrors = [];
        clips = new(StringComparer.OrdinalIgnoreCase);
        try
        {
            // Thrown inside the try, so that a text that is too long is reported like one that
            // cannot be parsed.
            if (text.Length > LongestText)
                throw new FormatException($"{text.Length} characters are too many.");
            var description = JsonValue.Parse(text);
            if (description.Kind == JsonKind.Object)
                Read(description);
            else
                jsonErrors.Add(JsonError.FailedDeserializing);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Log.Warning($"Error deserializing json: {e.Message} ({title})");
            jsonErrors.Add(JsonError.FailedDeserializing);
        }
    }

    /// <summary>The frames' size alone; (0, 0) when the text doesn't tell it.</summary>
    public static Int2 GetSpriteSizeFromJson(string jsonText)
    {
        try
        {
            var size = JsonValue.Parse(jsonText)["size"];
            // Unlike ReadSize, this has no sheet to ask, so a side of 0 is returned as 0.
            return size.Kind == JsonKind.List && size.Count == 2 && size[0].Kind == JsonKind.Whole && size[1].Kind == JsonKind.Whole
                ? new Int2(size[0].DecodeInt(), size[1].DecodeInt())
                : default;
        }
        catch (FormatException e)
        {
            Log.Warning("Error getting sprite size: " + e.Message);
            return default;
        }
    }

    /// <summary>
    /// The order matters: the size comes before the defaults, which use its height, and the preview
    /// frame before the clips, which may supply it.
    /// </summary>
    private void Read(JsonValue top)
    {
        name = top["name"].DecodeString() ?? "";
        voice = top["voice"].DecodeString() ?? "";
        ReadSize(top["size"]);
        if (!top.Has("clips"))
        {
            jsonErrors.Add(JsonError.NoClipsKey);
            return;
        }
        var offset = Pair(top["rowPreviewOffset"], null);
        var frame = top["rowPreviewFrame"];
        rowPreviewOffset = offset ?? default;
        // Until the clips are read, -1 means that no frame was given. The neutral clip then puts
        // its last frame here, and failing that the end of this method makes it 0.
        rowPreviewFrame = frame.Exists ? frame.DecodeInt() : -1;
        // An offset without a scale shows the preview at 1; with neither, the scale stays 0.
        rowPreviewScale = offset is null ? 0 : 1;
        if (top.Has("rowPreviewScale"))
            rowPreviewScale = MathF.Abs(top["rowPreviewScale"].DecodeFloat());

        // With frames 40 high, the reflection offset is 20 unless the description says otherwise.
        // Portrait size and scale may still be 0 here; ReadClip replaces them.
        var usual = ReadPlaces(top, new CustomAnimationClip { reflectionOffset = spriteSize.y / 2f });
        top["clips"].RequireList();
        foreach (var clip in top["clips"].Elements)
            ReadClip(clip, usual);
        // The lookup ignores letter case, so the name is compared again: a clip spelled with other
        // capitals doesn't count as the neutral one.
        if (clips.GetValueOrDefault(GC.NeutralExpression)?.name != GC.NeutralExpression)
            jsonErrors.Add(JsonError.NoNeutralAnim);
        rowPreviewFrame = Math.Max(rowPreviewFrame, 0);
    }

    /// <summary>
    /// A side of 0 means the whole sheet's: [0, 40] with a sheet 320 wide gives 320 by 40. Negative
    /// sides pass here and are reported by CheckSize.
    /// </summary>
    private void ReadSize(JsonValue size)
    {
        if (!size.Exists)
            jsonErrors.Add(JsonError.NoSizeKey);
        else if (Whole(size) is not { Length: 2 } pair)
            jsonErrors.Add(JsonError.WrongSizeLength);
        else
            spriteSize = new Int2(pair[0] == 0 ? mainTexture?.width ?? 0 : pair[0], pair[1] == 0 ? mainTexture?.height ?? 0 : pair[1]);
    }

    private void ReadClip(JsonValue json, CustomAnimationClip usual)
    {
        if (json.Kind != JsonKind.Object)
            throw new FormatException($"{json} is no clip.");
        var clip = ReadPlaces(json, usual);
        clip.name = Needed("name", JsonError.NoNameKey).DecodeString() ?? "";
        // A missing key gives an empty array and is already reported by Needed; the check below
        // therefore looks only at a list that is present but empty.
        clip.frames = Needed("frames", JsonError.NoFramesKey) is { Exists: true } frames ? Whole(frames) : [];
        // A clip without frames has nothing to show at any time.
        if (json.Has("frames") && clip.frames.Length == 0)
            jsonErrors.Add(JsonError.NoFramesKey);
        clip.frameEvents = ReadEvents(json["events"]);
        clip.endEvent = json["endEvent"].DecodeString();
        // Needs the frames read above. Of 8 frames, -2 gives place 6 and 12 gives 7; without
        // frames the place is 0.
        if (json["loopStart"] is { Exists: true } start)
            clip.loopStart = Place(Whole(start, "loopStart"), clip.frames.Length);
        clip.type = LoopType(Needed("loop", JsonError.NoLoopKey), clip.name);
        if (Needed("fps", JsonError.NoFpsKey) is { Exists: true } fps)
            clip.fps = fps.DecodeFloat();
        if (clip.portraitSize.x < 1 || clip.portraitSize.y < 1)
            clip.portraitSize = new Int2((int)smallestPortrait.X, (int)smallestPortrait.Y);
        if (clip.portraitScale <= 0)
            clip.portraitScale = UsualPortraitScale;
        // The first clip of a name wins, in whatever letter case; a later one is dropped without
        // an error.
        if (!json.Has("name") || !clips.TryAdd(clip.name, clip))
            return;
        if (rowPreviewFrame < 0 && clip.name == GC.NeutralExpression && clip.frames.Length > 0)
            rowPreviewFrame = clip.frames[^1];

        JsonValue Needed(string key, JsonError error)
        {
            var value = json[key];
            if (!value.Exists)
                jsonErrors.Add(error);
            return value;
        }
    }

    /// <summary>What stands at the top for all clips, and in a clip for itself.</summary>
    private CustomAnimationClip ReadPlaces(JsonValue json, CustomAnimationClip usual)
    {
        // Once set by the top or by any clip, it stays set for the whole character.
        hasPortraitData |= json.Has("portraitOffset") || json.Has("portraitSize") || json.Has("portraitScale");
        // A size of the wrong length falls back silently, whereas the offsets below report theirs.
        var size = Pair(json["portraitSize"], null);
        return new CustomAnimationClip
        {
            pivotOffset = Pair(json["pivotOffset"], JsonError.WrongSizeLength) ?? usual.pivotOffset,
            reflectionOffset = Number(json["reflectionOffset"]) ?? usual.reflectionOffset,
            portraitOffset = Pair(json["portraitOffset"], JsonError.WrongSizeLength) ?? usual.portraitOffset,
            portraitSize = size is { } s ? new Int2((int)s.X, (int)s.Y) : usual.portraitSize,
            portraitScale = Number(json["portraitScale"]) ?? usual.portraitScale,
        };
    }

    private static Dictionary<int, string>? ReadEvents(JsonValue json)
    {
        if (json.Kind != JsonKind.Object)
            return null;
        var events = new Dictionary<int, string>();
        // Entries whose key is no whole number, or whose value gives no text, are skipped.
        foreach (var member in json.Members)
            if (int.TryParse(member.Key, out var frame) && member.Value.DecodeString() is { } text)
                events[frame] = text;
        return events;
    }

    private AnimationType LoopType(JsonValue loop, string clip)
    {
        var text = loop.DecodeString();
        if (text is "yes")
            return AnimationType.Loop;
        if (text is "onBeat")
            return AnimationType.LoopOnBeat;
        // A missing key is left out here because Needed has already reported it.
        if (text is not "no" && loop.Exists)
            Engine.Log.Warning($"Unknown loop type '{text}' in {name} clip '{clip}', defaulting to 'no'");
        return AnimationType.Once;
    }

    /// <summary>Negative places count from the end.</summary>
    private static int Place(int place, int length) => Math.Clamp(place < 0 ? place + length : place, 0, Math.Max(0, length - 1));

    private static float? Number(JsonValue json) => json.Exists ? json.DecodeFloat() : null;

    /// <summary>
    /// Null means missing or of the wrong length, so callers can fall back with ??; only a wrong
    /// length is reported, and only if an error is passed.
    /// </summary>
    private Vector2? Pair(JsonValue json, JsonError? otherwise)
    {
        if (!json.Exists)
            return null;
        json.RequireList();
        if (json.Count == 2)
            return new Vector2(json[0].DecodeFloat(), json[1].DecodeFloat());
        if (otherwise is { } error)
            jsonErrors.Add(error);
        return null;
    }

    /// <summary>
    /// One element that is no whole number fails the entire description, as the exception is caught
    /// only in LoadFromJson.
    /// </summary>
    private static int[] Whole(JsonValue list)
    {
        list.RequireList();
        var numbers = new int[list.Count];
        var i = 0;
        foreach (var element in list.Elements)
            numbers[i++] = Whole(element, "list");
        return numbers;
    }

    private static int Whole(JsonValue json, string key) =>
        json.Kind == JsonKind.Whole ? json.DecodeInt() : throw new FormatException($"{key}: {json} is no whole number.");
}
