using Game.Account;
using Thicket.Tests;

namespace Benchmarks.Games;

/// <summary>A game within the game that takes something from players and gives them something else. <see cref="GameCrash"/> finds it by its <see cref="Name"/>, and everybody dies in the middle of it.</summary>
internal interface ICrashGame
{
    string Name { get; }

    /// <summary>Puts files into the folder of the server before it first starts, such as plans with prizes that one can tell apart. One that is called like its message, as <c>TowerPlan.json</c>, takes the place of the game's own.</summary>
    void Prepare(DirectoryInfo server)
    {
    }

    /// <summary>Gives a new player, on the server, what he needs for some hundred rounds.</summary>
    void Furnish(PlayerAccount account);

    /// <summary>Counts what the game can take or give, once the player is at home. The server has just told his program of it.</summary>
    Dictionary<string, long> Count(PlayerProgram player);

    /// <summary>Plays a round on the game's own screens, as players do, and leads back home.</summary>
    /// <param name="notes">Get a line before whatever costs something, and another one when the player has seen what it was worth.</param>
    void Play(PlayerProgram player, Notes notes);

    /// <summary>Whether a deed of which nobody has seen the end can have led from one state to the other.</summary>
    /// <param name="deed">As it was noted.</param>
    bool CanLead(string deed, Dictionary<string, long> before, Dictionary<string, long> after);
}
