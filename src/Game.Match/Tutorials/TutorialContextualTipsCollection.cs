namespace Game.Match.Tutorials;

/// <summary>The tips of one tutorial match.</summary>
public sealed partial class TutorialContextualTipsCollection : DataAsset
{
    /// <summary>The number of the match, from 1.</summary>
    [Field] public int MatchNumber { get; private set; }

    [Field] public List<BaseTutorialContextualTip> Tips { get; private set; } = [];
}
