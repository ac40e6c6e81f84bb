using System.Collections.Immutable;
using Backend.Hosting;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Connection;
using Game.Account.Missions;
using Game.Account.Modes;
using Game.Account.Rewards;
using Protos;

namespace Backend.Missions;

/// <summary>Chooses each player's missions for the day.</summary>
internal sealed class MissionDealer(Visit visit)
{
    private const int Hour = 60 * 60;
    private const int Day = 24 * Hour;

    /// <summary>The missions of a day. Clients do not show the last one, which is spare.</summary>
    private static readonly ImmutableArray<(int Difficulty, bool IsForSubscribers)> Daily = [(2, true), (0, false), (1, false), (2, false), (3, false)];

    private PlayerAccount Account => visit.Account;

    private IEnumerable<string> OwnChars => Account.Inventory.Data.Characters.Select(static character => character.Id).Where(charId => CharacterRules.Has(Account, charId));

    private int Today => (int)(visit.Now / Day);

    /// <summary>True if today's missions exist. Also true for tomorrow's, from a clock
    /// that was slightly ahead; those from a clock far ahead are replaced.</summary>
    private bool AreDealt => MissionRules.GetToday(Account) - Today is 0 or 1;

    /// <summary>Adds the missions of a new day. Yesterday's stay for one more day, and older ones pay what the player has not claimed.</summary>
    public void Deal()
    {
        var data = Account.Missions.Data;
        if (AreDealt || Account.Config.MissionConfig is not { Missions.Count: > 0 } config || config.ActivationDate > visit.Now)
            return;

        var kept = KeepLastDay();
        PayUnclaimed(mission => !kept.Contains(mission.Data), visit.Now);
        data.Missions.Clear();
        data.Missions.Add(kept);
        foreach (var (difficulty, isForSubscribers) in Daily)
            data.Missions.Add(Make(difficulty, isForSubscribers, Today, $"{Today}-{data.Missions.Count}"));

        foreach (var mission in data.Missions)
            mission.Expiration = (ulong)(Today + 1) * Day;

        data.MissionReplacesCount = 0;
        Account.Missions.Touch();
    }

    /// <summary>The missions of the player's last day. If that was before yesterday, they stay only if a completed one is unclaimed.</summary>
    private Mission[] KeepLastDay()
    {
        var last = MissionRules.GetToday(Account);
        MetagameMission[] missions = [.. MissionRules.GetAll(Account).Where(mission => mission.Day == last)];
        if (last != Today - 1)
        {
            missions = Array.Exists(missions, static mission => mission is { Completed: true, IsSpare: false }) ? [.. missions.Where(static mission => mission.Completed || mission.IsSpare)] : [];
            foreach (var mission in missions)
                mission.Data.Day = Today - 1;
        }

        return [.. missions.Select(static mission => mission.Data)];
    }

    /// <summary>Gives the unclaimed rewards of completed missions that the player can no longer claim.</summary>
    /// <param name="lastMoment">The last time at which the player could claim them.</param>
    public void PayUnclaimed(Func<MetagameMission, bool> isOver, long lastMoment)
    {
        MetagameMission[] unclaimed = [.. MissionRules.GetAll(Account).Where(mission => isOver(mission) && MissionRules.CanClaim(mission, lastMoment))];
        if (unclaimed.Length == 0)
            return;

        // One by one, as by the player: if one of them completes the battle pass, the next ones bring gold.
        foreach (var mission in unclaimed)
        {
            MissionRules.Claim(mission);
            RandomRewards.Earn(Account, [mission.Reward], visit.Now, visit.Random);
        }

        visit.Send(ILogin.Outdated, new DefaultAnswer());
    }

    /// <summary>Replaces a mission by another one.</summary>
    public void Replace(Mission mission)
    {
        var data = Account.Missions.Data;
        var other = Make(mission.Difficulty, mission.SubscriberOnly, mission.Day, $"{mission.Id}-{data.MissionReplacesCount}");
        other.Expiration = mission.Expiration;
        data.Missions[data.Missions.IndexOf(mission)] = other;
        Account.Missions.Touch();
    }

    private Mission Make(int difficulty, bool isForSubscribers, int day, string id)
    {
        // Avoids a second mission of the same type on one day, if there are enough types.
        var types = Account.Config.MissionConfig.Missions.Where(mission => mission.TargetScores.Count > difficulty && IsPossible(mission.Type, mission.TargetScores[difficulty])).Select(static mission => mission.Type).ToArray();
        var known = Account.Missions.Data.Missions.Where(mission => mission.Day == day).Select(static mission => mission.Type).ToHashSet();
        var fresh = types.Where(type => !known.Contains(type)).ToArray();
        var mission = new Mission { Id = id, Type = Choose(fresh.Length > 0 ? fresh : types), Difficulty = difficulty, SubscriberOnly = isForSubscribers, Day = day };
        if (mission.Type == MetagameMissionsType.KillAnimalsWithChar)
            mission.Arguments.Add("param1", ChooseOwnChar());

        if (mission.Type == MetagameMissionsType.KillCharWithChar)
            mission.Arguments.Add(new Dictionary<string, string> { ["param1"] = Choose([.. Account.Config.CharacterConfig.Chars.Select(static character => character.Id)]), ["param2"] = ChooseOwnChar() });

        return mission;
    }

    /// <summary>False for duo missions unless the duo mode is open now, and tomorrow too: missions stay for two days.
    /// Also false for more upgrades than the player's animals have levels left.</summary>
    private bool IsPossible(string type, int target) => type switch
    {
        MetagameMissionsType.PlayDuoMode or MetagameMissionsType.WinRoundDuoMode =>
            new[] { visit.Now, visit.Now + Day + Hour }.All(time => GameModeRules.FindOpen(Account, GameModeType.Duo.GameModeString(), time) != null),
        MetagameMissionsType.UpgradeChars => OwnChars.Select(charId => new MetagameCharacter(Account, charId)).Sum(static own => own.MaxLevel - own.LevelForUI) >= target,
        _ => true,
    };

    private string ChooseOwnChar() => Choose([.. OwnChars]);

    private string Choose(string[] choices) => choices.Length > 0 ? choices[visit.Random.Next(choices.Length)] : "";
}
