namespace Game.Match.Tutorials;

/// <summary>Helps at any time.</summary>
public sealed partial class InitialTutorialContextualTip : BaseTutorialContextualTip
{
    protected override bool IsAvailable => true;
}
