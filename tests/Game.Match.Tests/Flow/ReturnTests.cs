/*
 * Compares what two clients know of the same match after one of them has lost the connection and
 * come back. Begin opens a match with Ann and Bob, and each test brings both into the same state,
 * on the server or through their controls. Return then replaces Ann's client with a new one, and
 * Compare keeps what she has wrong and Bob has right. These findings gather in one list, which is
 * checked only at the end, so that one run names all of them. The last test looks at the opposite:
 * what a returning client must not learn.
 */
using System.Numerics;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Tests.Flow;

/// <summary>Players who come back to a match know as much of it as those who have stayed.</summary>
/// <remarks>
/// Ann and Bob play the same animal, and the same happens to both. Then Ann loses the connection and comes back. Her client has to agree with the server wherever Bob's does.
/// </remarks>
public sealed class ReturnTests : IDisposable
{
    private static readonly CharacterEnum[] Animals = [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None)];

    private readonly Knowledge _knowledge = new();
    private readonly List<string> _found = [];
    /// <summary>
    /// Begin sets this and the two visitors. Each test calls it first, and Dispose relies on that.
    /// </summary>
    private OpenMatch _match = null!;
    private Visitor _ann = null!;
    private Visitor _bob = null!;

    private Visitor[] Both => [_ann, _bob];

    public void Dispose() => _match.Dispose();

    [Fact]
    public void Whoever_comes_back_in_the_middle_of_anything_knows_his_animal()
    {
        Begin("solo", lobbySeconds: 1);
        // Without bots and guards nobody else disturbs the two while they are compared.
        _match.Kill([.. _match.Referee.PlayersCollection.BotsInGame, .. _match.Referee.PlayersCollection.GuardsInGame]);

        // Each return would create them anew.
        _match.ServerSide.Run(static () =>
        {
            foreach (var thing in SceneObjectContainer.GetSceneObjectsWithTag("Droppable").ToArray())
                ServerSpawnController.UnSpawn(thing);
        });
        foreach (var animal in Animals)
        {
            Become(animal);
            foreach (var player in Both)
                player.Do(static input => input.SpecialInputDown(Vector2.UnitX));

            // Long enough for the special attack to begin. Ann is then cut off in the middle of
            // it.
            _match.Wait(0.3);
            Return($"{animal}");
        }

        var items = _match.ServerSide.Run(static () => LocalMetagameConfigClient.GetLocalGameConfig().ConfigItems.Items.Select(static item => item.Key).ToArray());
        // All items at once, each at level 10.
        Become(CharacterEnum.Lion, items);
        Return("all items");
        Become(CharacterEnum.Fox);
        // Both get each status in the configured order and with the same values, so that only the
        // return can make a difference.
        OnBoth(static player =>
        {
            foreach (var status in GameCore.Config.Find<StatusSystemConfig>()!.StatusExecutionOrder)
                player.GetComponent<StatusSystem>()!.Apply(status, 200, player.NetId, null, EffectType.None);
        });
        Return("all statuses");
        Assert.True(_found.Count == 0, string.Join("\n", _found));
    }

    [Fact]
    public void Whoever_comes_back_knows_how_the_match_stands()
    {
        string[] modes = ["solo"];
        // The length is read anew in each round. The list of modes can only be read from a running
        // server, so the first round begins with "solo" and then replaces the array.
        for (var i = 0; i < modes.Length; i++)
        {
            Begin(modes[i], lobbySeconds: 5);
            modes = _match.ServerSide.Run(FindModes);
            Return($"{modes[i]}, lobby");
            _match.Wait(5);
            // The opponent is sought anew for each of them, because the first is dead by then.
            // Each has one kill before Ann returns.
            foreach (var player in Both)
                _match.Kill([FindOpponent()], _match.ServerSide.Find(player.Own!).SceneObject);

            Return($"{modes[i]}, match");
            _match.Kill(Both.Select(player => _match.ServerSide.Find(player.Own!).SceneObject));

            // Others can be helped up, or return by themselves.
            if (!_match.Referee.PlayersCollection.IsSpectator("ann"))
                Return($"{modes[i]}, beaten");
        }

        Assert.True(_found.Count == 0, string.Join("\n", _found));
    }

    /// <summary>An altered client could come back all the time.</summary>
    [Theory]
    [InlineData("solo", false)]
    [InlineData("trio", true)]
    public void Whoever_comes_back_learns_where_mates_hide_but_not_where_others_do(string mode, bool isMate)
    {
        Begin(mode, lobbySeconds: 1, isMate ? "friends" : null);
        _match.WaitForStart();
        // They stand 8 apart, so that Ann surely sees Bob before he hides. Otherwise not seeing
        // him later would prove nothing.
        OnBoth(static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, player.PlayerId == "ann" ? 4 : -4)));
        _match.Wait(2);
        Assert.Contains("bob", _ann.Seen.Keys);

        // Hides Bob on the server, as grass does, before Ann's new client connects.
        _match.ServerSide.Run(() => _match.ServerSide.Find(_bob.Own!).GetComponent<VisibilityController>()!.InjectConfiguration(new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true }));
        _match.Wait(2);
        _ann = _match.Return(_ann, "ann");
        _match.Wait(2);
        Assert.Equal(isMate, _ann.Seen.ContainsKey("bob"));
    }

    /// <summary>
    /// Takes the first ruleset of each type of game mode, and leaves out the local ones.
    /// </summary>
    private static string[] FindModes() =>
    [
        .. from rules in Runtime.Current.Get<AssetDatabase>().Load<RulesetsData>("RulesetsData")!.Rulesets.DistinctBy(static rules => rules.GameModeType)
           where !rules.GameModeType.IsLocalGameMode()
           select rules.RulesetName,
    ];

    private void Begin(string mode, int lobbySeconds, string? party = null)
    {
        // A test may begin several matches. The earlier one is closed first, and on the first call
        // there is none.
        _match?.Dispose();

        // On such a line, the state of items arrives after their start.
        _match = OpenMatch.Dedicated(lobbySeconds, mode, delay: 0.08, animals: [.. Animals.Select(static animal => animal.ToCharacterId()!)]);
        _match.ServerSide.Run(static () => Runtime.Current.Get<ServerDefines>().CheatsEnabled = true);
        if (party != null)
            _match.Parties["ann"] = _match.Parties["bob"] = party;

        (_ann, _bob) = (_match.Join("ann"), _match.Join("bob"));
    }

    /// <summary>Finds a living bot, if possible one that is in nobody's team.</summary>
    private SceneObject FindOpponent()
    {
        // A bot in nobody's team counts 0 and is taken first, then one with a single mate. Among
        // equals the first wins. Without a living bot the result is null.
        return _match.Referee.PlayersCollection.BotsInGame.Where(static bot => !bot.GetComponent<HealthController>()!.IsDead()).MinBy(CountMates)!;

        int CountMates(SceneObject bot) =>
            Both.Count(player => _match.Referee.TeamManager.IsSameTeam(player.Own!.NetId, bot.GetComponent<PlayerController>()!.NetId, strongOnly: true));
    }

    /// <summary>Gives both another animal, and keeps them apart so that they do not hurt each other.</summary>
    private void Become(CharacterEnum animal, params string[] items)
    {
        // Changing the animal replaces the character, so the warp comes in a second pass, which
        // looks the players up again and finds the new ones.
        OnBoth(player => _match.Referee.ChangeCharacter(player, animal, items, [.. items.Select(static _ => 10)]));
        OnBoth(static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, player.PlayerId == "ann" ? 15 : -15)));
        _match.Wait(0.3);
    }

    private void OnBoth(Action<PlayerController> action)
    {
        // Copied first, because the action may replace a player in the pool while it is walked
        // through.
        foreach (var player in _match.Referee.PlayersCollection.RealPlayersPool.Players.ToArray())
            _match.ServerSide.Run(() => action(player.GetComponent<PlayerController>()!));
    }

    /// <summary>Lets Ann come back, and notes what her client does not know after a second.</summary>
    private void Return(string after)
    {
        _ann = _match.Return(_ann, "ann");
        _match.Wait(0.4);
        var differing = Compare();
        // What is still on its way must not count. Only a difference found in each of up to four
        // comparisons stays: if the first finds A and B and the second B and C, only B is left.
        for (var tries = 0; tries < 3 && differing.Count > 0; tries++)
        {
            _match.Wait(0.2);
            differing = Compare().Where(one => differing.ContainsKey(one.Key)).ToDictionary();
        }

        _found.AddRange(differing.Select(one => $"{after}: {one.Key} is {one.Value}"));
    }

    private Dictionary<string, string> Compare()
    {
        // Bob's differences are taken away by their keys, whatever their values. What the client
        // that stayed does not know either is no fault of the return.
        var stayed = _knowledge.FindDifferences(_match, _bob);
        return _knowledge.FindDifferences(_match, _ann).Where(one => !stayed.ContainsKey(one.Key)).ToDictionary();
    }
}
