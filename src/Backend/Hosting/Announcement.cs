using System.Globalization;
using Game.Account.Routes;

namespace Backend.Hosting;

/// <summary>What whoever runs a server has to say to all its players.</summary>
/// <param name="RestsUntil">Until then the server does nothing for players, in Unix seconds. Matches that run go on.</param>
/// <param name="OldestBuild">The first build of the game that can play here.</param>
public sealed record Announcement(long RestsUntil = 0, long OldestBuild = 0)
{
    /// <summary>By which a player's program says its build when it connects.</summary>
    public const string BuildOption = "build";

    /// <exception cref="RequestException">It concerns this player, now.</exception>
    internal void Check(long now, IReadOnlyDictionary<string, string> options)
    {
        if (RestsUntil > now)
        {
            throw new RequestException(QuenzaCodes.Maintenance, "The server rests.")
            {
                // It may be over sooner, so that players can always ask again.
                Metadata = new Dictionary<string, string> { ["maintenanceUntilUnix"] = RestsUntil.ToString(CultureInfo.InvariantCulture), ["maintenanceEnableRetry"] = "true" },
            };
        }

        // Programs that say nothing are older than all that do.
        _ = long.TryParse(options.GetValueOrDefault(BuildOption), CultureInfo.InvariantCulture, out var build);
        if (build < OldestBuild)
            throw new RequestException(QuenzaCodes.NeedUpdate, $"Build {build} is too old.");
    }
}
