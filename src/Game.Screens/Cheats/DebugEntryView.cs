using Engine.Ui;
using Game.Platform.Cheats;

namespace Game.Screens.Cheats;

/// <summary>The common frame of all entries of the debug console: the name on the left, and space for a control.</summary>
public sealed partial class DebugEntryView : UiBehaviour
{
    [Bind] public partial DebugEntry? Entry { get; set; }
}
