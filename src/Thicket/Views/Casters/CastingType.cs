namespace Thicket.Views;

/// <summary>In which order a caster fires at its targets.</summary>
internal enum CastingType
{
    /// <summary>At all of them at once.</summary>
    Burst,

    /// <summary>At one after the other.</summary>
    Loop,

    /// <summary>There and back.</summary>
    PingPong,
    Random,
}
