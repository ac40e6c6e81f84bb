namespace Game.Account.Tutorials;

/// <summary>Leads new players through the tutorial.</summary>
public static class TutorialRules
{
    public static MetagameTutorialStepType GetStep(PlayerAccount account) => (MetagameTutorialStepType)Math.Min(account.Player.Data.Tutorial, byte.MaxValue);

    public static void CompleteStep(PlayerAccount account) => Set(account, GetStep(account).Next);

    /// <summary>Whoever has so many trophies when a server takes him over has played all matches of the tutorial, and done what lies between them.</summary>
    public static bool HasPlayed(uint trophies) => trophies >= TutorialConstants.Matches * TutorialConstants.TrophiesReward;

    /// <summary>The trophies that somebody brings from the tutorial, which are no more than its matches give.</summary>
    public static int GetTrophies(uint claimed) => (int)Math.Min(claimed, TutorialConstants.Matches * TutorialConstants.TrophiesReward);

    public static void Set(PlayerAccount account, MetagameTutorialStepType step)
    {
        account.Player.Data.Tutorial = (uint)step;
        account.Player.Touch();
    }
}
