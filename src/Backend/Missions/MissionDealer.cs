using System.Collections.Immutable;
using Backend.Hosting;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Missions;
using Game.Account.Modes;
using Protos;

namespace Backend.Missions;

/// <summary>Gives players the missions of each day.</summary>
internal sealed class MissionDealer(Visit visit)
{
    private const int Day = 24 * 60 * 60;

    /// <summary>What a day brings. Players' programs leave out the last one.</summary>
    private static readonly ImmutableArray<(int Difficulty, bool IsForSubscribers)> Daily = [(2, true), (0, false), (1, false), (2, false), (3, false)];

    private PlayerAccount Account => visit.Account;

    private int Today => (int)(visit.Now / Day);

    /// <summary>Also if a clock that was a little ahead has dealt those of tomorrow; one that was far ahead has left the player without any until then.</summary>
    private bool AreDealt => MissionRules.GetToday(Account) - Today is 0 or 1;

    /// <summary>Begins a new day. The missions of yesterday stay for one more.</summary>
    public void Deal()
    {
        var data = Account.Missions.Data;
        if (AreDealt || Account.Config.MissionConfig is not { Missions.Count: > 0 } config || config.ActivationDate > visit.Now)
            return;

        var kept = KeepLastDay();
        data.Missions.Clear();
        data.Missions.Add(kept);
        foreach (var (difficulty, isForSubscribers) in Daily)
            data.Missions.Add(Make(difficulty, isForSubscribers, Today, $"{Today}-{data.Missions.Count}"));

        foreach (var mission in data.Missions)
            mission.Expiration = (ulong)(Today + 1) * Day;

        data.MissionReplacesCount = 0;
        Account.Missions.Touch();
    }

    /// <summary>Whoever was away for longer still finds what he had done by then and not fetched.</summary>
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

    /// <summary>Puts another mission into the place of one.</summary>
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
        // Nobody should have the same to do twice, as long as there is something else.
        var types = Account.Config.MissionConfig.Missions.Where(mission => mission.TargetScores.Count > difficulty && IsPossible(mission.Type)).Select(static mission => mission.Type).ToArray();
        var known = Account.Missions.Data.Missions.Where(mission => mission.Day == day).Select(static mission => mission.Type).ToHashSet();
        var fresh = types.Where(type => !known.Contains(type)).ToArray();
        var mission = new Mission { Id = id, Type = Choose(fresh.Length > 0 ? fresh : types), Difficulty = difficulty, SubscriberOnly = isForSubscribers, Day = day };
        if (mission.Type == MetagameMissionsType.KillAnimalsWithChar)
            mission.Arguments.Add("param1", ChooseOwnChar());

        if (mission.Type == MetagameMissionsType.KillCharWithChar)
            mission.Arguments.Add(new Dictionary<string, string> { ["param1"] = Choose([.. Account.Config.CharacterConfig.Chars.Select(static character => character.Id)]), ["param2"] = ChooseOwnChar() });

        return mission;
    }

    /// <summary>Duo is open for some hours only; nobody is sent to a mode that he finds closed.</summary>
    private bool IsPossible(string type) =>
        type is not (MetagameMissionsType.PlayDuoMode or MetagameMissionsType.WinRoundDuoMode) || GameModeRules.FindOpen(Account, GameModeType.Duo.GameModeString(), visit.Now) != null;

    private string ChooseOwnChar() => Choose([.. Account.Inventory.Data.Characters.Select(static character => character.Id).Where(charId => CharacterRules.Has(Account, charId))]);

    private string Choose(string[] choices) => choices.Length > 0 ? choices[visit.Random.Next(choices.Length)] : "";
}
