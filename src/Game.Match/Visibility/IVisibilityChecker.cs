namespace Game.Match.Visibility;

/// <summary>Overrides the rules of hiding places. Null answers leave the decision to the rules.</summary>
public interface IVisibilityChecker
{
    /// <summary>How well another character sees this checker's character.</summary>
    VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special);

    /// <summary>How well this checker's character sees another one.</summary>
    VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special);
}
