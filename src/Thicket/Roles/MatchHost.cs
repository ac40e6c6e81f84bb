using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Screens.Matchmaking;

namespace Thicket.Roles;

/// <summary>Makes the matches of this program's player.</summary>
/// <param name="accounts">The server of accounts, if it is in this program.</param>
internal sealed class MatchHost(MatchProgram program, QuenzaClusterServer? accounts) : IMatchHost
{
    public MatchFactory Matches => program.Matches;

    public IClusterServerInterface? Accounts => accounts;
}
