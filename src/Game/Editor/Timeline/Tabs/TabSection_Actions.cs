using ZVLevelEditor;

namespace Zomvara;

public sealed class TabSection_Actions : TabSection
{
    public override Tab tab => Tab.Actions;
}
