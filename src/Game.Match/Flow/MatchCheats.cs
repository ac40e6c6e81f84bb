using System.Numerics;
using Engine.Network;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Flow;

/// <summary>Cheats for testers, on servers that allow them.</summary>
public sealed partial class MatchCheats(MatchReferee referee)
{
    [Dependency] private partial ServerDefines Defines { get; }
    [Dependency] private partial MetagameItemConfig Items { get; }

    private const int BotDamage = 20_000;
    private const int HighestLevel = 19;
    private const int MostTrophies = 25_000;

    /// <summary>Whether bots do not move.</summary>
    public bool AreBotsStill { get; private set; }

    /// <summary>Whether bots do not attack.</summary>
    public bool AreBotsPeaceful { get; private set; }

    private PlayersCollection Players => referee.PlayersCollection;

    public void ToggleAllBotsMovement() => AreBotsStill ^= IsAllowed();

    public void ToggleAllBotsAttack() => AreBotsPeaceful ^= IsAllowed();

    /// <summary>Kills bots and guards.</summary>
    /// <param name="spared">How many survive, bots before guards.</param>
    public void KillAllBots(int spared = 0)
    {
        foreach (var bot in IsAllowed() ? [.. Players.BotsInGame, .. Players.GuardsInGame] : Array.Empty<SceneObject>())
        {
            if (--spared < 0 && bot.GetComponent<HealthController>() is { } health)
                health.TakeDamage(BotDamage, null, ChangeHealthOrigin.Unknown, bypassInvincibility: false, isCritical: false);
        }
    }

    /// <summary>Ends the lobby in two seconds.</summary>
    public void ForceStartMatch()
    {
        if (IsAllowed() && referee.State == MatchState.Lobby)
            referee.StartSoon();
    }

    /// <summary>Ends a team deathmatch: gives the player, or else an opponent, the points that the team still needs to win.</summary>
    public void FinishDeathmatch(SceneObject player, bool isWon)
    {
        var rules = referee.RulesCollection?.GetRulesComponent<ScoreVictoryRules>();
        if (!IsAllowed() || referee.State != MatchState.Running || !rules.Exists())
            return;

        var team = referee.TeamManager.GetTeamId(player.GetComponent<PlayerController>()!.NetId);
        var best = isWon ? player : Players.AllInGamePlayers.FirstOrDefault(other => referee.TeamManager.GetTeamId(other.GetComponent<PlayerController>()!.NetId) != team);
        if (best.Exists())
            rules.Score(best.GetComponent<PlayerController>()!, rules.PointsToEnd);
    }

    /// <summary>Delays a player's result until the match ends, so that the player can reconnect as a spectator.</summary>
    public void ForceReconnectAsSpectator(string playerId)
    {
        if (IsAllowed())
            referee.Notices.Reports.Hold(playerId);
    }

    /// <summary>Adds a bot; null when no bot can play the animal.</summary>
    /// <param name="team">The team that the bot joins; null for a team of its own.</param>
    /// <param name="isDummy">Whether the bot stands still. Only then it can be any animal.</param>
    public SceneObject? SpawnBot(CharacterEnum character, Vector3 place, int level, int playerTrophies, int charTrophies, string? team, IEnumerable<string> items, bool isDummy)
    {
        if (!IsAllowed() || referee.SpawnerServer is not { } spawner || !IsThere(character) || !(isDummy || BotControllerFactory.CanPlay(character)))
            return null;

        var brought = items.Where(key => Items.GetConfigsGameplayItem(key) != null).Distinct().Select(key => new PlayerProfileItem { Key = key, Level = Items.MaxLevel });
        var profile = new PlayerProfile(
            BotNames.Draw(), $"BotId_{GameCore.GameRandom.Next(1_000_000_000)}", character.ToCharacterId()!, team, mmr: 1, score: Math.Clamp(playerTrophies, 0, MostTrophies),
            charScore: Math.Clamp(charTrophies, 0, MostTrophies), characterLevel: Math.Clamp(level, 0, HighestLevel), items: new PlayerProfileItems { Items = { brought } });
        var bot = isDummy ? spawner.SpawnDummy(profile, place) : spawner.SpawnBot(profile, place);
        if (!bot.Exists())
            return null;

        referee.AddPlayer(bot, isBot: true, connection: null);
        referee.TellPlayersOfNewcomers();
        return bot;
    }

    /// <summary>Adds a guard whose weapons suit players with this number of trophies.</summary>
    public void SpawnGuard(Vector3 place, int averageTrophies) =>
        AddGuard(IsAllowed() ? referee.SpawnerServer?.SpawnGuard(new SpawnArea(place, 0), Math.Clamp(averageTrophies, 0, MostTrophies)) : null);

    /// <summary>Adds a legendary guard.</summary>
    public void SpawnUniqueGuard(Vector3 place) => AddGuard(IsAllowed() ? referee.SpawnerServer?.SpawnGuardUnique(place) : null);

    /// <summary>Whether the server has this animal.</summary>
    public static bool IsThere(CharacterEnum character) =>
        Enum.IsDefined(character) && character is not (CharacterEnum.Random or CharacterEnum.None) && GameCore.Config.Find<CharactersConfigObject>()!.IsEnabled(character.ToCharacterId()!);

    private void AddGuard(SceneObject? guard)
    {
        if (guard.Exists())
            referee.GuardManager.RegisterGuardOnDiedCallback(guard);
    }

    private bool IsAllowed([System.Runtime.CompilerServices.CallerMemberName] string operation = "") => NetworkGuard.ServerOnly(operation) && Defines.CheatsEnabled;
}
