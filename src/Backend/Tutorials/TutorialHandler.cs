using Backend.Hosting;
using Game.Account.Tutorials;
using Protos;

namespace Backend.Tutorials;

/// <summary>Stores players' progress in the tutorial. Most players finish it before they have an account.</summary>
internal sealed class TutorialHandler(Visit visit) : ITutorialSteps, ITutorialSkip
{
    /// <param name="step">The completed step. A client that did not receive the answer reports it again.</param>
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
