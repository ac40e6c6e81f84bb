namespace Engine;

/// <summary>
/// Marks a component class whose destroyed objects may be reused as new ones, so that short-lived objects cause no allocations.
/// </summary>
/// <remarks>
/// The source generator writes the code that resets the state. A copy of a template is reused when all of its components are reusable;
/// all callbacks from <c>Awake</c> to <c>OnDestroy</c> run as usual.
/// Classes whose objects such components create and hold in readonly fields need the attribute too.
/// On a content record it applies to all derived records, which <see cref="IContentRecord.StartOver"/> resets.
/// </remarks>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ReusableAttribute : Attribute;

/// <summary>Marks a field that a reusable component keeps when it is reused, such as a buffer that it would only allocate again.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class KeptAttribute : Attribute;
