namespace Game.Account.Tutorials;

/// <summary>Reads the steps of the tutorial.</summary>
public static class TutorialExtension
{
    extension(MetagameTutorialStepType step)
    {
        public bool IsComplete => step == MetagameTutorialStepType.Complete;

        /// <summary>The step after this one. The last step is followed by itself.</summary>
        public MetagameTutorialStepType Next => step + 1 is < MetagameTutorialStepType.NumSteps and > 0 and var next ? next : MetagameTutorialStepType.Complete;

        public bool IsOnBotMatchTutorialStep => step.TutorialBotMatchNumber > 0;

        /// <summary>The number of the match against bots in this step, from 1; 0 if there is none.</summary>
        public int TutorialBotMatchNumber => step switch
        {
            MetagameTutorialStepType.MatchBot1 => 1,
            MetagameTutorialStepType.MatchBot2 => 2,
            _ => 0,
        };
    }
}
