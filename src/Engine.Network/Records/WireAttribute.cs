namespace Engine.Network;

/// <summary>Sends a record field by field, in their order; on a single value, says how that value is sent.</summary>
/// <remarks>A form given to a record holds for all of its fields that have none. Of a record class, the parameters in its head travel.</remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public sealed class WireAttribute(WireForm form = WireForm.Standard) : Attribute
{
    public WireForm Form { get; } = form;

    /// <summary>The most elements, or bytes of a text, that are accepted.</summary>
    public int Limit { get; init; }
}
