using Engine.Ui;
using Game.Platform.Cheats;

namespace Game.Screens.Cheats;

/// <summary>What all entries of the debug console look like: their name on the left, and room for a control.</summary>
public sealed partial class DebugEntryView : UiBehaviour
{
    [Bind] public partial DebugEntry? Entry { get; set; }
}
