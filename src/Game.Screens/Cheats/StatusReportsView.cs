using Engine.Ui;
using Game.Match.Status;

namespace Game.Screens.Cheats;

/// <summary>Shows testers over a match what they have asked the server to tell of statuses.</summary>
public sealed partial class StatusReportsView : UiBehaviour
{
    [Dependency] private partial StatusReports Reports { get; }

    [Bind] public IObservableList<StatusReport> Players => Reports.Players;

    /// <summary>Another match has other players.</summary>
    protected override void OnDestroy()
    {
        Reports.Clear();
        base.OnDestroy();
    }
}
