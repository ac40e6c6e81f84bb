using Engine.Ui;

namespace Game.Screens.SagaMaps;

/// <summary>A mission of a level in a list of its own, where the colours of its text are left: <c>&lt;SagaMapMissionView mission="{this}"/&gt;</c>.</summary>
public sealed partial class SagaMapMissionView : UiBehaviour
{
    [Bind] public partial SagaMapMissionRow? Mission { get; set; }
}
