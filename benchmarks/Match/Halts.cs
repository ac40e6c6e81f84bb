using System.Numerics;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Benchmarks.Match;

/// <summary>A time in which a bot did not get on, although nothing held it.</summary>
/// <param name="Who">The animal, or a guard.</param>
/// <param name="Where">The place in the arena.</param>
/// <param name="What">Whether it ran on the spot or stood, and beside what.</param>
/// <param name="Start">The second of the match at which it began.</param>
/// <param name="Seconds">The duration.</param>
internal readonly record struct Halt(string Who, Vector2 Where, string What, float Start, float Seconds)
{
    public const string Guard = "guard";

    public override string ToString() => $"{Who} {What} {Seconds:0} s at ({Where.X:0}, {Where.Y:0}) after {Start:0} s";
}

/// <summary>Finds the times in which a match's bots run on the spot, or stand idle beside an opponent or an item. Must look every tick.</summary>
internal sealed class Halts(MatchReferee referee)
{
    /// <summary>Shorter halts look like a moment's thought.</summary>
    private const float ShortestHalt = 2.5f;

    /// <summary>Distance in world units that a bot has to leave behind to get on.</summary>
    private const float Progress = 1;

    /// <summary>Distance in world units within which an opponent makes standing still look foolish.</summary>
    private const float FoeDistance = 12;

    private readonly Dictionary<SceneObject, Stay> _stays = [];
    private int _ticks;

    public List<Halt> Found { get; } = [];

    public void Look()
    {
        _ticks++;
        Look(referee.PlayersCollection.AllInGamePlayers);
        Look(referee.PlayersCollection.GuardsInGame);
    }

    /// <summary>Notes the halts that last until the end of the match.</summary>
    public void End()
    {
        foreach (var (player, stay) in _stays)
            Note(player, stay);
    }

    private void Look(IReadOnlyList<SceneObject> players)
    {
        foreach (var player in players)
        {
            if (player.GetComponent<PlayerBotController>() is not { } bot || bot.Player.IsChild)
                continue;

            var place = player.Transform.Position.ToVector2();
            if (!_stays.TryGetValue(player, out var stay))
                _stays[player] = stay = new Stay { Place = place, Start = _ticks };

            if (Vector2.Distance(place, stay.Place) > Progress || IsHeld(bot))
            {
                Note(player, stay);
                (stay.Place, stay.Start, stay.Ran, stay.NearFoe, stay.NearItem) = (place, _ticks, 0, 0, 0);
            }

            stay.Ran += bot.Movement!.HasMoved(GameCore.Tick) || bot.Movement.HasMoved(GameCore.Tick - 1) ? 1 : 0;
            stay.NearFoe += bot.Special.IsTargetWithin(FoeDistance) ? 1 : 0;
            stay.NearItem += bot.Memory.WantsItem ? 1 : 0;
        }
    }

    /// <summary>True if the bot has a reason to stay, or no choice.</summary>
    private static bool IsHeld(PlayerBotController bot) =>
        bot.Health.IsDead() || !bot.Movement.Exists() || bot.Movement.IsLocked || !bot.CanMove || bot.Hiding.IsHidden
        || bot.HelpingTeamMember.Exists() && bot.Rescue.DistanceToDownedTeammate < 2
        || bot.Memory.WantsItem && bot.Path.DistanceToTarget() < BotPacing.PickupRadius;

    private void Note(SceneObject player, Stay stay)
    {
        var ticks = _ticks - stay.Start;
        if (ticks < ShortestHalt * GameConstants.TicksPerSecond || !player.Exists())
            return;

        var what = stay.Ran > ticks / 2 ? "ran" : stay.NearFoe > ticks / 2 ? "stood beside a foe" : stay.NearItem > ticks / 2 ? "stood beside an item" : null;
        if (what != null)
            Found.Add(new Halt(NameOf(player.GetComponent<PlayerController>()!), stay.Place, what, stay.Start / (float)GameConstants.TicksPerSecond, ticks / (float)GameConstants.TicksPerSecond));
    }

    private static string NameOf(PlayerController player) => player.IsGuard ? Halt.Guard : player.Profile!.CharacterKey;

    /// <summary>Where a bot is since when, and for how many ticks of this time it ran, or had an opponent or an item near.</summary>
    private sealed class Stay
    {
        public Vector2 Place { get; set; }
        public int Start { get; set; }
        public int Ran { get; set; }
        public int NearFoe { get; set; }
        public int NearItem { get; set; }
    }
}
