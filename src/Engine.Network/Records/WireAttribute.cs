namespace Engine.Network;

/// <summary>On a record, generates its serialisation field by field; on a field, sets how its value is serialised.</summary>
/// <remarks>
/// The form given to a record applies to all fields without their own. In a record class, the parameters of the primary constructor are
/// sent.
/// </remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public sealed class WireAttribute(WireForm form = WireForm.Standard) : Attribute
{
    public WireForm Form { get; } = form;

    /// <summary>The maximum number of elements, or of bytes in a text, that a reader accepts.</summary>
    public int Limit { get; init; }
}
