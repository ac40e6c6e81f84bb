using Engine.Ui;

namespace Game.Screens.SagaMaps;

/// <summary>A mission in a list of its own, whose text keeps its colours: <c>&lt;SagaMapMissionView mission="{this}"/&gt;</c>.</summary>
public sealed partial class SagaMapMissionView : UiBehaviour
{
    [Bind] public partial SagaMapMissionRow? Mission { get; set; }
}
