using Protos;

namespace Game.Account.Missions;

/// <summary>One of a player's missions.</summary>
/// <param name="Data">What the account keeps of it.</param>
public sealed record MetagameMission(PlayerAccount Account, Mission Data)
{
    private const int VeryHard = 3;

    public string Id => Data.Id;
    public string Type => Data.Type;

    /// <summary>0 easy, 1 medium, 2 hard.</summary>
    public int Difficulty => Data.Difficulty;

    /// <summary>The number of the day on which the player got it.</summary>
    public int Day => Data.Day;

    public int Score => Data.Score;
    public int ScoreToComplete => Account.Config.MissionConfig.GetScoreToComplete(Type, Difficulty);
    public Reward Reward => Account.Config.MissionConfig.GetMissionReward(IsSubscriberOnly, Difficulty);

    /// <summary>Only subscribers get its reward.</summary>
    public bool IsSubscriberOnly => Data.SubscriberOnly;

    /// <summary>It has been there since yesterday. Events count only those that subscribers do that late.</summary>
    public bool IsOlderMission => Day < MissionRules.GetToday(Account);

    public DateTime ExpireAtTimestamp => DateTime.UnixEpoch.AddSeconds(Data.Expiration);
    public bool Claimed => Data.Claimed;
    public bool IsDone => Score >= ScoreToComplete;

    /// <summary>The player has done it and not fetched its reward.</summary>
    public bool Completed => !Claimed && IsDone;

    public CollectState CollectState => Claimed ? CollectState.AlreadyCollected : IsDone ? CollectState.CanCollect : CollectState.CantCollect;

    /// <summary>Nobody is shown the hardest mission of a day, so nothing counts for it.</summary>
    public bool IsSpare => Difficulty == VeryHard;
}
