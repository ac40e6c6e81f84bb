namespace Thicket.Views;

/// <summary>The order in which a caster fires at its targets.</summary>
internal enum CastingType
{
    /// <summary>All targets at once.</summary>
    Burst,

    /// <summary>One target after the other.</summary>
    Loop,

    /// <summary>One target after the other, then in reverse order.</summary>
    PingPong,
    Random,
}
