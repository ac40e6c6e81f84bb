namespace Engine;

/// <summary>Says that a destroyed component may live again as a new one, so that objects which come and go all the time cost no memory.</summary>
/// <remarks>
/// The compiler writes how its state becomes that of a new one. A copy of a template is used again when all of its
/// components are reusable; nothing else changes, from <c>Awake</c> to <c>OnDestroy</c>.
/// A class whose objects are parts of such components, made by them and held in fields that never change, is marked, too.
/// On a content record it counts for all that derive from it, which <see cref="IContentRecord.StartOver"/> makes new.
/// </remarks>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ReusableAttribute : Attribute;

/// <summary>Marks what a reusable component takes into its next life, as room that it would only make again.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class KeptAttribute : Attribute;
