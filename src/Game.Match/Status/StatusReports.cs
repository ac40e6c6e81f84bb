using Game.Match.Hosting;

namespace Game.Match.Status;

/// <summary>The reports of match servers on selected statuses, for testers.</summary>
public sealed partial class StatusReports
{
    [Dependency] private partial ServerDefines Defines { get; }

    private const int MostPlayers = 4;

    private readonly ObservableList<StatusReport> _players = [];

    /// <summary>The players whose statuses changed last: first the local player, then the latest.</summary>
    public IObservableList<StatusReport> Players => _players;

    /// <summary>Removes the reports of a match.</summary>
    public void Clear() => _players.Clear();

    /// <summary>Logs a line, but only on servers that allow cheats, so that other players' logs stay clean.</summary>
    internal void Log(string line)
    {
        if (Defines.CheatsEnabled)
            Engine.Log.Info(line);
    }

    /// <summary>Replaces a player's report.</summary>
    internal void Show(StatusSystem player, string text)
    {
        if (!Defines.CheatsEnabled)
            return;

        var report = new StatusReport(player.NetId, player.IsLocalPlayer, player.Controller is var controller && controller.Exists() ? controller.GetLocalizedName() ?? "" : "", text);
        _players.Replace([.. _players.Where(other => other.NetId != report.NetId).Prepend(report).OrderByDescending(static one => one.IsOwn).Take(MostPlayers)]);
    }
}

/// <summary>The selected statuses of one player, one in each line.</summary>
public sealed record StatusReport(uint NetId, bool IsOwn, string Name, string Text);
