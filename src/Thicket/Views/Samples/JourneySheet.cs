using Engine;
using Engine.Ui;
using Game.Account.SagaMaps;
using Game.Screens.Navigation;
using Game.Screens.SagaMaps;

namespace Thicket.Views;

/// <summary>Shows missions of the saga map in a list, and a level's button that can be switched.</summary>
internal sealed partial class JourneySheet : UiBehaviour
{
    [Bind] public partial IReadOnlyList<SagaMapMissionRow> Missions { get; private set; } = [];

    protected override void Start()
    {
        var map = SagaMapSamples.Furnish(SampleScreens.LogIn());
        Missions = [.. map.GetMissions(3).Take(1).Concat(map.GetMissions(4)).Select(static mission => new SagaMapMissionRow(mission, isLocked: false))];
    }
}
