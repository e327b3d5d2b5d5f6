using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The lists of the level that is open in the editor. It knows no view: who shows it follows <see cref="changed"/>. Changes of an event end
/// with <see cref="LevelEventControl_Base.UpdateUI"/>, and changes of lists with <see cref="Tell"/>.
/// </summary>
public sealed class EditorDocument
{
    /// <summary>What the log says about an event whose decoration doesn't exist.</summary>
    internal const string NoSprite = "Room was not found for Decoration level event.";

    private readonly ZVLevelData written;
    private readonly LevelSnapshots snapshots;
    private readonly Dictionary<int, LevelEventControl_Base> byId = [];
    private readonly BlockIndex[] indexes = [new(), new(), new(), new(), new(), new()];
    private readonly List<LevelEventControl_Base> edited = [];
    private BarLengths? barLengths;

    /// <summary>The bars in which the bookmarks were set, if they have other lengths now.</summary>
    private BarLengths? oldBars;
    private Dictionary<int, LevelEvent_FloatingText>? texts;
    private bool indexIsOld;
    private LevelSnapshot? saved;

    public ZVLevelSettings levelSettings = new(ZVEditorConstants.CurrentVersion);

    /// <summary>The rows of all rooms, in the order of the file. Events refer to a row by its place in this list.</summary>
    public readonly List<LevelEvent_MakeRow> rowsData = [];

    /// <summary>The decorations of all rooms, in the order of the file. Events refer to them by their ids.</summary>
    public readonly List<LevelEvent_MakeSprite> spritesData = [];
    public readonly List<Conditional> conditionals = [];
    public readonly List<BookmarkData> bookmarks = [];
    public readonly string?[] colorPalette = [.. ZVEditorConstants.defaultColorPalette];

    public readonly List<LevelEventControl_Base> eventControls = [];
    public readonly List<LevelEventControl_Base> eventControls_sounds = [];
    public readonly List<List<LevelEventControl_Base>> eventControls_rows = [];
    public readonly List<LevelEventControl_Base> eventControls_actions = [];
    public readonly List<LevelEventControl_Base> eventControls_rooms = [];
    public readonly List<List<LevelEventControl_Base>> eventControls_sprites = [];
    public readonly List<LevelEventControl_Base> eventControls_windows = [];

    /// <summary>The file had something that couldn't be read. Before the level is saved over it, the file needs a backup.</summary>
    public bool somethingLeftOut;

    /// <summary>While blocks are dragged, bars keep their lengths, so that the grid doesn't move under them.</summary>
    public bool barsAreHeld
    {
        get;
        set
        {
            field = value;
            ForgetBars();
        }
    }

    public event Action<EditorChange>? changed;

    public EditorDocument()
    {
        written = new ZVLevelData(levelSettings, rowsData, [], conditionals, spritesData, bookmarks, colorPalette);
        snapshots = new LevelSnapshots(written);
    }

    public BarLengths bars => barLengths ??= MeasureBars();

    /// <summary>True if saving would change the level's file.</summary>
    public bool hasUnsavedChanges => !IsSaved(TakeSnapshot());

    /// <summary>The text of the level's file.</summary>
    public string Encode() => Write(written.Encode);

    /// <summary>Remembers that the level's file has the present state, or that it has none of those to which the author can return.</summary>
    public void MarkSaved(bool isSaved = true) => saved = isSaved ? TakeSnapshot() : null;

    public void Tell(EditorChange change) => changed?.Invoke(change);

    /// <summary>The floating text with this id, or null.</summary>
    public LevelEvent_FloatingText? TextOf(int id)
    {
        if (texts is null)
        {
            texts = [];
            foreach (var block in eventControls_actions)
                if (block.levelEvent is LevelEvent_FloatingText text)
                    texts.TryAdd(text.id, text);
        }
        return texts.GetValueOrDefault(id);
    }

    public LevelEventControl_Base? Find(int uid) => byId.GetValueOrDefault(uid);

    public IEnumerable<T> EventsOf<T>()
        where T : LevelEvent_Base => eventControls.Select(static block => block.levelEvent).OfType<T>();

    /// <summary>The list of the tab that holds the block; on the Rows and Sprites tabs, that of its row. Null if the row doesn't exist.</summary>
    public List<LevelEventControl_Base>? ContainerOf(LevelEventControl_Base block) =>
        block.tab switch
        {
            Tab.Song => eventControls_sounds,
            Tab.Rows => eventControls_rows.ElementAtOrDefault(block.levelEvent.row),
            Tab.Actions => eventControls_actions,
            Tab.Rooms => eventControls_rooms,
            Tab.Sprites => eventControls_sprites.ElementAtOrDefault(block.levelEvent.row),
            Tab.Windows => eventControls_windows,
            _ => null,
        };

    /// <summary>Finds the blocks of a tab that may be visible between two columns. It doesn't take longer in a long level.</summary>
    public void FindBlocks(Tab tab, double from, double to, List<LevelEventControl_Base> into)
    {
        IndexAll();
        indexes[(int)tab].Find(from, to, into);
    }

    /// <summary>The lowest line with a block of the tab, or -1.</summary>
    public int LastLineOf(Tab tab)
    {
        IndexAll();
        return indexes[(int)tab].lastLine;
    }

    /// <summary>The last bar in which an event begins.</summary>
    public int lastBar
    {
        get
        {
            IndexAll();
            return indexes.Max(static index => index.lastBar);
        }
    }

    /// <summary>Replaces everything by another level.</summary>
    internal void Load(ZVLevelData level)
    {
        // A song may still be measured for one of them.
        foreach (var block in eventControls)
            block.isDeleted = true;
        eventControls.Clear();
        byId.Clear();
        levelSettings = level.settings;
        somethingLeftOut = level.somethingLeftOut;
        TakeListsOf(level);
        var numbers = new Dictionary<int, int>();
        var places = 0;
        // They aren't ordered by rooms, because a level's class can know its rows by their numbers.
        rowsData.AddRange(level.rows);
        spritesData.AddRange(level.sprites);
        foreach (var row in rowsData)
            numbers.TryAdd(row.row, places++);
        foreach (var levelEvent in level.levelEvents)
        {
            if (levelEvent is LevelEvent_MakeRow or LevelEvent_MakeSprite)
                continue;
            if (levelEvent.defaultTab is Tab.None)
                somethingLeftOut = true;
            else
                Register(BlockKinds.Make(levelEvent, levelEvent.defaultTab));
        }
        if (numbers.Any(static number => number.Key != number.Value))
            RowNumbers.Change(this, number => numbers.GetValueOrDefault(number, number), withPlayers: true);
        FindSpriteRows();
        Regroup();
        foreach (var block in eventControls)
            if (block.levelEvent is LevelEvent_AdvanceText or LevelEvent_AddOneshotBeat)
                block.levelEvent.barAndBeat = bars.Fix(block.levelEvent.barAndBeat);
        ZVLevelData.current = written;
    }

    /// <summary>Goes back to a state. Blocks of events that are the same in both are kept as they are.</summary>
    internal void Restore(LevelSnapshot state)
    {
        var ids = state.eventIds;
        var different = new List<int>();
        for (var i = 0; i < ids.Count; i++)
            if (!byId.TryGetValue(ids[i], out var block) || !state.Holds(i, block.levelEvent))
                different.Add(i);
        var level = state.Read(different);
        levelSettings = level.settings;
        TakeListsOf(level);
        rowsData.AddRange(level.rows);
        spritesData.AddRange(level.sprites);

        var read = level.levelEvents.Where(ZVLevelData.StandsAmongEvents).ToDictionary(static levelEvent => levelEvent.uid);
        var before = new Dictionary<int, LevelEventControl_Base>(byId);
        eventControls.Clear();
        byId.Clear();
        foreach (var id in ids)
        {
            before.Remove(id, out var block);
            if (read.TryGetValue(id, out var levelEvent))
            {
                if (block?.levelEvent.type == levelEvent.type)
                    block.Become(levelEvent);
                else
                    block = BlockKinds.Make(levelEvent, levelEvent.defaultTab);
            }
            if (block is not null)
                Register(block);
        }
        foreach (var gone in before.Values)
            gone.isDeleted = true;
        FindSpriteRows();
        Regroup();
    }

    /// <summary>True if the level's file has this state.</summary>
    internal bool IsSaved(LevelSnapshot state) => saved is not null && state.SavesTheSameAs(saved);

    internal LevelSnapshot TakeSnapshot()
    {
        rowsData.ForEach(LevelSnapshots.Changed);
        spritesData.ForEach(LevelSnapshots.Changed);
        // What these write depends on their row too.
        foreach (var levelEvent in EventsOf<LevelEvent_SetCountingSound>())
            LevelSnapshots.Changed(levelEvent);
        return Write(snapshots.Take);
    }

    internal void Add(LevelEventControl_Base block)
    {
        Register(block);
        ContainerOf(block)?.Add(block);
        Touch(block);
    }

    internal void Remove(IReadOnlyList<LevelEventControl_Base> blocks)
    {
        foreach (var block in blocks)
        {
            block.isDeleted = true;
            byId.Remove(block.levelEvent.uid);
            if (!indexIsOld)
                indexes[(int)block.tab].Remove(block);
        }
        eventControls.RemoveAll(static block => block.isDeleted);
        foreach (var list in blocks.Select(ContainerOf).Distinct())
            list?.RemoveAll(static block => block.isDeleted);
        foreach (var block in blocks)
            TellAbout(block);
    }

    /// <summary>Moves the block's event to another row of its tab.</summary>
    internal void MoveToRow(LevelEventControl_Base block, int row)
    {
        ContainerOf(block)?.Remove(block);
        block.levelEvent.row = row;
        if (block.tab == Tab.Sprites)
            block.levelEvent.target = spritesData.ElementAtOrDefault(row)?.spriteId;
        ContainerOf(block)?.Add(block);
        Touch(block);
    }

    /// <summary>The event has changed. Blocks tell this by themselves: use <see cref="EventEdits.Change"/>.</summary>
    internal void Touch(LevelEventControl_Base block)
    {
        if (block.isDeleted)
            return;
        LevelSnapshots.Changed(block.levelEvent);
        if (!block.isEdited)
        {
            block.isEdited = true;
            edited.Add(block);
        }
        TellAbout(block);
        if (!indexIsOld)
            indexes[(int)block.tab].Put(block, bars.ColumnOf(block.levelEvent.barAndBeat));
    }

    /// <summary>Lets the bars have the lengths that the events say now.</summary>
    internal void ForgetBars()
    {
        if (barsAreHeld)
            return;
        oldBars ??= barLengths;
        barLengths = null;
        indexIsOld = true;
    }

    /// <summary>Fills the lists of tabs and rows again, in the order of all blocks.</summary>
    internal void Regroup()
    {
        Resize(eventControls_rows, rowsData.Count);
        Resize(eventControls_sprites, spritesData.Count);
        eventControls_sounds.Clear();
        eventControls_actions.Clear();
        eventControls_rooms.Clear();
        eventControls_windows.Clear();
        foreach (var block in eventControls)
            ContainerOf(block)?.Add(block);
        texts = null;
        ForgetBars();

        static void Resize(List<List<LevelEventControl_Base>> lists, int count)
        {
            lists.Clear();
            for (var i = 0; i < count; i++)
                lists.Add([]);
        }
    }

    /// <summary>Gives events of decorations the number that their decoration has now.</summary>
    internal void FindSpriteRows()
    {
        var places = new Dictionary<string, int>();
        for (var i = 0; i < spritesData.Count; i++)
            places.TryAdd(spritesData[i].spriteId ?? "", i);
        foreach (var block in eventControls)
        {
            if (block.tab != Tab.Sprites || block.isBase)
                continue;
            if (!places.TryGetValue(block.levelEvent.target ?? "", out var place))
                Log.Error(NoSprite);
            block.levelEvent.row = place;
        }
    }

    private void TakeListsOf(ZVLevelData level)
    {
        rowsData.Clear();
        spritesData.Clear();
        conditionals.Clear();
        conditionals.AddRange(level.conditionals);
        bookmarks.Clear();
        bookmarks.AddRange(level.bookmarks);
        barLengths = oldBars = null;
        // What a file leaves out is black. Written as nothing, it would come back white after an undo.
        for (var i = 0; i < colorPalette.Length; i++)
            colorPalette[i] = string.IsNullOrEmpty(level.colorPalette[i]) ? Color.black.ToHex(alpha: true) : level.colorPalette[i];
    }

    private void Register(LevelEventControl_Base block)
    {
        // Ids are random numbers. In a long level, two can be the same.
        while (!byId.TryAdd(block.levelEvent.uid, block))
        {
            block.levelEvent.GenerateNewUID();
            LevelSnapshots.Changed(block.levelEvent);
        }
        block.document = this;
        block.isDeleted = false;
        eventControls.Add(block);
    }

    /// <summary>Bookmarks stay on their beats when bars become longer or shorter.</summary>
    private BarLengths MeasureBars()
    {
        var now = new BarLengths(
            eventControls_sounds
                .Select(static block => block.levelEvent)
                .OfType<LevelEvent_SetCrotchetsPerBar>()
                .Where(static one => one.active)
        );
        if (oldBars is { } old && !old.IsSameAs(now))
            for (var i = 0; i < bookmarks.Count; i++)
                bookmarks[i] = bookmarks[i] with { barAndBeat = now.PositionAt(old.ColumnOf(bookmarks[i].barAndBeat)) };
        oldBars = null;
        return now;
    }

    private void TellAbout(LevelEventControl_Base block)
    {
        if (block.levelEvent is LevelEvent_FloatingText)
        {
            texts = null;
            Tell(EditorChange.Texts);
        }
        if (block.levelEvent is LevelEvent_SetCrotchetsPerBar)
            ForgetBars();
        var changesTiming = ZVEditorConstants.levelEventsThatUpdateTimeline.Contains(block.levelEvent.type);
        Tell(changesTiming ? EditorChange.Blocks | EditorChange.Timing : EditorChange.Blocks);
    }

    private void IndexAll()
    {
        if (!indexIsOld)
            return;
        indexIsOld = false;
        // Blocks know in which index they are, so the old ones can't be filled again.
        for (var i = 0; i < indexes.Length; i++)
            indexes[i] = new BlockIndex();
        foreach (var block in eventControls)
            indexes[(int)block.tab].Put(block, bars.ColumnOf(block.levelEvent.barAndBeat));
    }

    private T Write<T>(Func<T> write)
    {
        // Some events look up their row in the current level, and this may be the one that the preview plays.
        var playing = ZVLevelData.current;
        ZVLevelData.current = written;
        // This also moves the bookmarks.
        _ = bars;
        try
        {
            foreach (var block in edited)
                Settle(block);
            edited.Clear();
            written.settings = levelSettings;
            written.levelEvents.Clear();
            foreach (var block in eventControls)
                written.levelEvents.Add(block.levelEvent);
            written.SortEvents();
            return write();
        }
        finally
        {
            ZVLevelData.current = playing ?? written;
        }
    }

    /// <summary>
    /// Reads the event from its own text. Reading rounds and corrects some values, and the event must not change when it is undone or when the
    /// file is opened again.
    /// </summary>
    private static void Settle(LevelEventControl_Base block)
    {
        block.isEdited = false;
        if (block.isBase || block.isDeleted)
            return;
        var levelEvent = block.levelEvent;
        LevelSnapshots.Changed(levelEvent);
        // The text leaves out what another value of the event hides. When the author changes that back, it must still be there.
        List<(NullablePropertyInfo Property, object? Value)> hidden = [];
        foreach (var property in levelEvent.info.propertiesInfo)
            if (property is NullablePropertyInfo optional && optional.enableIf?.Invoke(levelEvent) == false)
                hidden.Add((optional, optional.propertyInfo.GetValue(levelEvent)));
        levelEvent.Decode(JsonValue.Parse($"{{ {levelEvent.Encode()} }}"));
        foreach (var (property, value) in hidden)
            property.propertyInfo.SetValue(levelEvent, value);
    }
}
