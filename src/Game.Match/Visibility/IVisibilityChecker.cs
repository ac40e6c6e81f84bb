namespace Game.Match.Visibility;

/// <summary>Knows better than the rules of areas who sees whom; without an answer these hold.</summary>
public interface IVisibilityChecker
{
    /// <summary>How another character sees the checker's own.</summary>
    VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special);

    /// <summary>How the checker's own character sees another.</summary>
    VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special);
}
