namespace Game.Match.Tutorials;

/// <summary>A tip for any moment.</summary>
public sealed partial class InitialTutorialContextualTip : BaseTutorialContextualTip
{
    protected override bool IsAvailable => true;
}
