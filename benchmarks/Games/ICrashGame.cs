using Game.Account;
using Thicket.Tests;

namespace Benchmarks.Games;

/// <summary>
/// A mini-game in which players pay for prizes. <see cref="GameCrash"/> finds it by its <see cref="Name"/> and kills client and server in
/// the middle of it.
/// </summary>
internal interface ICrashGame
{
    string Name { get; }

    /// <summary>
    /// Writes files to the server's folder before its first start, for example plans with distinguishable prizes. A file named like its
    /// message, such as <c>TowerPlan.json</c>, replaces the game's own.
    /// </summary>
    void Prepare(DirectoryInfo server)
    {
    }

    /// <summary>Gives a new account, on the server, everything for some hundred rounds.</summary>
    void Furnish(PlayerAccount account);

    /// <summary>Counts everything that the game can take or give. The player is at home, and the server has just sent the account.</summary>
    Dictionary<string, long> Count(PlayerProgram player);

    /// <summary>Plays a round on the game's own screens, and returns home.</summary>
    /// <param name="notes">Must be called before every payment, and again when the player has seen the result.</param>
    void Play(PlayerProgram player, Notes notes);

    /// <summary>Whether an action with an unknown result can have changed the account from one state to the other.</summary>
    /// <param name="deed">The action, as written to the notes.</param>
    bool CanLead(string deed, Dictionary<string, long> before, Dictionary<string, long> after);
}
