using System.Globalization;
using Game.Account.Routes;

namespace Backend.Hosting;

/// <summary>A server's notice to all its players.</summary>
/// <param name="RestsUntil">End of the maintenance, in Unix seconds. Running matches continue.</param>
/// <param name="OldestBuild">The oldest build of the game that can play here.</param>
public sealed record Announcement(long RestsUntil = 0, long OldestBuild = 0)
{
    /// <summary>The connection option in which clients send their build number.</summary>
    public const string BuildOption = "build";

    /// <exception cref="RequestException">The player has to wait for the end of maintenance, or has to update.</exception>
    internal void Check(long now, IReadOnlyDictionary<string, string> options)
    {
        if (RestsUntil > now)
        {
            throw new RequestException(QuenzaCodes.Maintenance, "The server rests.")
            {
                // The maintenance may end early, so clients may retry at any time.
                Metadata = new Dictionary<string, string> { ["maintenanceUntilUnix"] = RestsUntil.ToString(CultureInfo.InvariantCulture), ["maintenanceEnableRetry"] = "true" },
            };
        }

        // Clients that send no build number are older than all that do.
        _ = long.TryParse(options.GetValueOrDefault(BuildOption), CultureInfo.InvariantCulture, out var build);
        if (build < OldestBuild)
            throw new RequestException(QuenzaCodes.NeedUpdate, $"Build {build} is too old.");
    }
}
