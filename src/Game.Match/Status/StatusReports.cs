using Game.Match.Hosting;

namespace Game.Match.Status;

/// <summary>What match servers tell testers of the statuses that they follow.</summary>
public sealed partial class StatusReports
{
    [Dependency] private partial ServerDefines Defines { get; }

    private const int MostPlayers = 4;

    private readonly ObservableList<StatusReport> _players = [];

    /// <summary>The players whose statuses changed last, the latest first but for one's own.</summary>
    public IObservableList<StatusReport> Players => _players;

    /// <summary>Forgets a match.</summary>
    public void Clear() => _players.Clear();

    /// <summary>Whoever only plays along on such a server is not bothered with it.</summary>
    internal void Log(string line)
    {
        if (Defines.CheatsEnabled)
            Engine.Log.Info(line);
    }

    /// <summary>Puts what a player has now in place of what he had.</summary>
    internal void Show(StatusSystem player, string text)
    {
        if (!Defines.CheatsEnabled)
            return;

        var report = new StatusReport(player.NetId, player.IsLocalPlayer, player.Controller is var controller && controller.Exists() ? controller.GetLocalizedName() ?? "" : "", text);
        _players.Replace([.. _players.Where(other => other.NetId != report.NetId).Prepend(report).OrderByDescending(static one => one.IsOwn).Take(MostPlayers)]);
    }
}

/// <summary>The followed statuses of one player, one a line.</summary>
public sealed record StatusReport(uint NetId, bool IsOwn, string Name, string Text);
