using Protos;

namespace Game.Metagame.Rewards;

/// <summary>Describes rewards for analytics, such as "Currency_gold:250|Chest_wood:1".</summary>
public static class RewardReports
{
    extension(IEnumerable<Reward>? rewards)
    {
        public string DescribeForAnalytics() => string.Join('|', (rewards ?? []).Select(static reward => $"{reward.Category}_{reward.Type}:{reward.Amount}"));

        /// <summary>Describes the rewards without their amounts.</summary>
        public string NameForAnalytics() => string.Join('|', (rewards ?? []).Select(static reward => $"{reward.Category}_{reward.Type}"));
    }
}
