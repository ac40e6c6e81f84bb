namespace Game.Account.Tutorials;

/// <summary>Tells where in the tutorial a step is.</summary>
public static class TutorialExtension
{
    extension(MetagameTutorialStepType step)
    {
        public bool IsComplete => step == MetagameTutorialStepType.Complete;

        /// <summary>The step after this one; who has finished stays so.</summary>
        public MetagameTutorialStepType Next => step + 1 is < MetagameTutorialStepType.NumSteps and > 0 and var next ? next : MetagameTutorialStepType.Complete;

        public bool IsOnBotMatchTutorialStep => step.TutorialBotMatchNumber > 0;

        /// <summary>The number of the match against bots that comes now, from 1; 0 for none.</summary>
        public int TutorialBotMatchNumber => step switch
        {
            MetagameTutorialStepType.MatchBot1 => 1,
            MetagameTutorialStepType.MatchBot2 => 2,
            _ => 0,
        };
    }
}
