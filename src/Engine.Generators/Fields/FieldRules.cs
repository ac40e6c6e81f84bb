/*
 * Holds the diagnostics for marked members and the tests that go with two of them. Writable pairs
 * with IsWritable and Handler with IsCallable, so a limit changed in a test must also change in
 * its message.
 */
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Fields;

/// <summary>Requirements for marked fields, shared by generator and analyzer.</summary>
internal static class FieldRules
{
    public static readonly DiagnosticDescriptor Partial = new(
        "ENG001", "Content types are partial", "{0} has fields that content sets: declare it, and the types around it, partial", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public static readonly DiagnosticDescriptor Writable = new(
        "ENG002", "Marked fields are writable", "{0} is marked with [Field] but cannot be written", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public static readonly DiagnosticDescriptor Handler = new(
        "ENG003", "Handlers take at most two arguments", "{0} is marked with [Handler], so it must be an instance method with at most two arguments", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public static bool IsCallable(IMethodSymbol handler) => !handler.IsStatic && handler.Parameters.Length <= 2;

    /// <summary>
    /// A property needs a getter as well as an ordinary setter; init-only counts as not writable.
    /// Static members fail before the switch, and symbols other than fields and properties fall to
    /// false.
    /// </summary>
    public static bool IsWritable(ISymbol member) => !member.IsStatic && member switch
    {
        IFieldSymbol field => !field.IsReadOnly && !field.IsConst,
        IPropertySymbol property => property.SetMethod is { IsInitOnly: false } && property.GetMethod != null,
        _ => false,
    };
}
