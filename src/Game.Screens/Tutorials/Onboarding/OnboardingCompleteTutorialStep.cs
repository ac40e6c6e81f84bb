using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Players;

namespace Game.Screens.Tutorials;

/// <summary>
/// Tells the account that the player has finished the first match, and retries until that succeeds. If
/// the account knows it already, the step only waits.
/// </summary>
public sealed partial class OnboardingCompleteTutorialStep : OnboardingTutorialStep
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial MetagamePlayerClient Account { get; }

    private const float SecondsBetweenReports = 1;

    /// <summary>Seconds until the match ends.</summary>
    [Field] private float _endDelay = 2;

    public override void Start()
    {
        base.Start();
        if (Caches.PlayerCache.TutorialStep == MetagameTutorialStepType.Onboarding)
            Report().Forget();
        else
            After(_endDelay, Finished);
    }

    public override void FixedUpdate()
    {
    }

    private async Task Report()
    {
        try
        {
            await Account.CompleteTutorialStep();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Error($"Failed to complete tutorial step. Reason: {failure.Message}");
            Account.ResetTutorialLocal();
            Warn(true);
            After(SecondsBetweenReports, () => Report().Forget());
            return;
        }

        Warn(false);
        After(_endDelay, Finished);
    }

    private void Warn(bool isAway)
    {
        if (Match.Exists())
            Match.View.Connection.IsAccountAway = isAway;
    }
}
