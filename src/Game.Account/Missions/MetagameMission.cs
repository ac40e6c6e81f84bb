using Protos;

namespace Game.Account.Missions;

/// <summary>A live view of one of a player's missions.</summary>
/// <param name="Data">The mission's entry in the account.</param>
public sealed record MetagameMission(PlayerAccount Account, Mission Data)
{
    private const int VeryHard = 3;

    public string Id => Data.Id;
    public string Type => Data.Type;

    /// <summary>The difficulty: 0 is easy, 1 medium, 2 hard.</summary>
    public int Difficulty => Data.Difficulty;

    /// <summary>The day for which the player got the mission, counted from 1 January 1970.</summary>
    public int Day => Data.Day;

    public int Score => Data.Score;
    public int ScoreToComplete => Account.Config.MissionConfig.GetScoreToComplete(Type, Difficulty);
    public Reward Reward => Account.Config.MissionConfig.GetMissionReward(IsSubscriberOnly, Difficulty);

    /// <summary>True if only subscribers can claim the reward.</summary>
    public bool IsSubscriberOnly => Data.SubscriberOnly;

    /// <summary>True for missions of an earlier day. In live events, they count only for subscribers.</summary>
    public bool IsOlderMission => Day < MissionRules.GetToday(Account);

    public DateTime ExpireAtTimestamp => DateTime.UnixEpoch.AddSeconds(Data.Expiration);
    public bool Claimed => Data.Claimed;
    public bool IsDone => Score >= ScoreToComplete;

    /// <summary>True if the mission is done but its reward is not claimed.</summary>
    public bool Completed => !Claimed && IsDone;

    public CollectState CollectState => Claimed ? CollectState.AlreadyCollected : IsDone ? CollectState.CanCollect : CollectState.CantCollect;

    /// <summary>True for the hardest mission of a day. It is never shown, so it does not count.</summary>
    public bool IsSpare => Difficulty == VeryHard;
}
