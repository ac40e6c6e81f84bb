namespace Game.Match.Visibility;

/// <summary>Lets a special decide who sees a character for as long as it lasts.</summary>
public sealed class GenericVisibilityChecker : VisibilityChecker
{
    private GenericVisibilityCheckerFunc? _isSeenBy;
    private GenericVisibilityCheckerFunc? _canSee;

    public delegate VisibilityStatus? GenericVisibilityCheckerFunc(VisibilityController other, out VisibilitySpecial special);

    /// <summary>Either function may be none.</summary>
    public void Setup(GenericVisibilityCheckerFunc? isSeenBy, GenericVisibilityCheckerFunc? canSee) => (_isSeenBy, _canSee) = (isSeenBy, canSee);

    public override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special) => Ask(_isSeenBy, other, out special);

    public override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special) => Ask(_canSee, other, out special);

    private static VisibilityStatus? Ask(GenericVisibilityCheckerFunc? function, VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        return function?.Invoke(other, out special);
    }
}
