namespace Game.Account.Tutorials;

/// <summary>Stores and checks players' progress in the tutorial.</summary>
public static class TutorialRules
{
    public static MetagameTutorialStepType GetStep(PlayerAccount account) => (MetagameTutorialStepType)Math.Min(account.Player.Data.Tutorial, byte.MaxValue);

    public static void CompleteStep(PlayerAccount account) => Set(account, GetStep(account).Next);

    /// <summary>True if these trophies mean that the player has finished all tutorial matches before getting an account.</summary>
    public static bool HasPlayed(uint trophies) => trophies >= TutorialConstants.Matches * TutorialConstants.TrophiesReward;

    /// <summary>The trophies that a player brings from the tutorial, limited to what its matches give.</summary>
    public static int GetTrophies(uint claimed) => (int)Math.Min(claimed, TutorialConstants.Matches * TutorialConstants.TrophiesReward);

    public static void Set(PlayerAccount account, MetagameTutorialStepType step)
    {
        account.Player.Data.Tutorial = (uint)step;
        account.Player.Touch();
    }
}
