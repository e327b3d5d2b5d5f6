/*
 * Gives the song tab its identity and inherits everything else from TabSection.
 */
using ZVLevelEditor;

namespace Zomvara;

public sealed class TabSection_Song : TabSection
{
    public override Tab tab => Tab.Song;
}
