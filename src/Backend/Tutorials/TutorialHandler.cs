using Backend.Hosting;
using Game.Account.Tutorials;
using Protos;

namespace Backend.Tutorials;

/// <summary>Notes how far players are in the tutorial. Most have finished it before they have an account.</summary>
internal sealed class TutorialHandler(Visit visit) : ITutorialSteps, ITutorialSkip
{
    /// <param name="step">The one that is done; it may be reported again by who has not heard the answer.</param>
    public async Task<DefaultAnswer> CompleteTutorialStep(DefaultArgs step)
    {
        if (step.Parameter.Length == 0 || step.Parameter == $"{TutorialRules.GetStep(visit.Account)}")
            TutorialRules.CompleteStep(visit.Account);

        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> CompleteTutorial(DefaultArgs args)
    {
        TutorialRules.Set(visit.Account, MetagameTutorialStepType.Complete);
        return new DefaultAnswer();
    }
}
