using Engine.Ui;
using Game.Match.Status;

namespace Game.Screens.Cheats;

/// <summary>Shows testers, over a match, the status reports that they have requested from the server.</summary>
public sealed partial class StatusReportsView : UiBehaviour
{
    [Dependency] private partial StatusReports Reports { get; }

    [Bind] public IObservableList<StatusReport> Players => Reports.Players;

    /// <summary>Clears the reports, because the next match has other players.</summary>
    protected override void OnDestroy()
    {
        Reports.Clear();
        base.OnDestroy();
    }
}
