using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests;
using Google.Protobuf;
using Protos;
using Thicket.Play;

namespace Benchmarks.Match;

/// <summary>Plays matches between bots of all animals.</summary>
/// <param name="items">The keys of the items that bots may have; empty for all items.</param>
/// <inheritdoc cref="BotCast"/>
internal sealed class BalanceMatch(int level, BotStrategy strategy, int levelsAhead, string[] items) : BotMatch
{
    private const int MostTicks = 12 * 60 * GameConstants.TicksPerSecond;

    private int[]? _items;
    private int _seed;

    /// <summary>Plays one match, which depends only on the seed.</summary>
    /// <param name="onStart">Called when all bots have landed.</param>
    public void Play(string mode, int seed, Action<MatchReferee> onStart)
    {
        _seed = seed;
        _items ??= BotCast.FindItems(items);
        Runtime.Current.Random = new RandomSource(seed);
        Begin(mode);
        if (Referee.PlayersCollection.BotsInGame.Any(static bot => bot.GetComponent<PlayerController>() is { IsGuard: false, IsChild: false, Profile.Name: not BotCast.Name }))
            throw new InvalidOperationException("Not all bots of the lobby have been replaced.");

        onStart(Referee);
        for (var ticks = 0; Referee.State == MatchState.Running && ticks < MostTicks; ticks++)
            Frame();
    }

    protected override IClusterServerInterface CreateCluster(string mode) => new ScriptedCluster
    {
        Answers =
        {
            ["metagame.botRemote.getBots"] = args => new BotCast(level, strategy, levelsAhead, _items!, _seed).Make(((GetPersistentBotsArgs)args).CharIds.Count),
            ["metagame.matchRemote.createMatch"] = Agree,
            ["metagame.matchRemote.startMatch"] = Agree,
            ["metagame.matchRemote.finishMatch"] = Agree,
        },
    };

    private static DefaultAnswer Agree(IMessage args) => new() { Code = QuenzaCodes.Ok };
}
