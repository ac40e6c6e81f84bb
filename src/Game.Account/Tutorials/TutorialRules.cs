namespace Game.Account.Tutorials;

/// <summary>Leads new players through the tutorial.</summary>
public static class TutorialRules
{
    public static MetagameTutorialStepType GetStep(PlayerAccount account) => (MetagameTutorialStepType)Math.Min(account.Player.Data.Tutorial, byte.MaxValue);

    /// <summary>Goes on to the next step; who has finished stays so.</summary>
    public static void CompleteStep(PlayerAccount account) =>
        Set(account, GetStep(account) + 1 is < MetagameTutorialStepType.NumSteps and > 0 and var next ? next : MetagameTutorialStepType.Complete);

    public static void Set(PlayerAccount account, MetagameTutorialStepType step)
    {
        account.Player.Data.Tutorial = (uint)step;
        account.Player.Touch();
    }
}
