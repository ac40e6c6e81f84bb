using Backend.Hosting;
using Game.Account.Tutorials;
using Protos;

namespace Backend.Tutorials;

/// <summary>Notes how far players are in the tutorial. Most have finished it before they have an account.</summary>
internal sealed class TutorialHandler(Visit visit) : ITutorialSteps, ITutorialSkip
{
    public async Task<DefaultAnswer> CompleteTutorialStep(DefaultArgs args)
    {
        TutorialRules.CompleteStep(visit.Account);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> CompleteTutorial(DefaultArgs args)
    {
        TutorialRules.Set(visit.Account, MetagameTutorialStepType.Complete);
        return new DefaultAnswer();
    }
}
