/*
 * Holds the rules that the route generators share: how an interface is recognised, what its
 * generated companion class is called, and how a method becomes a route. RouteGenerator calls
 * ProblemOf first and writes code only if it returns null, because RouteCode relies on a valid
 * answer type. HandlerGenerator and DependencyGenerator use only the names, to refer to the
 * companion that RouteGenerator declares.
 */
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Routes;

/// <summary>Reads the attributes of interfaces that define routes.</summary>
internal static class RouteFacts
{
    public const string Routes = Namespace + "RoutesAttribute";
    public const string Handlers = Namespace + "HandlersAttribute";

    private const string Namespace = "Game.Account.Routes.";

    public static bool HasRoutes(this ITypeSymbol type) => type.TypeKind == TypeKind.Interface && type.FindAttribute(Routes) != null;

    /// <summary>The qualified name of the static class that is generated for the interface.</summary>
    public static string CompanionCode(this ITypeSymbol type) => $"global::{type.ContainingNamespace.ToDisplayString()}.{type.CompanionName()}";

    /// <summary>
    /// Turns IAccount into AccountWire. RouteGenerator declares the class by this name and
    /// CompanionCode refers to it, so both depend on this one rule.
    /// </summary>
    public static string CompanionName(this ITypeSymbol type) => type.Name.TrimStart('I') + "Wire";

    /// <summary>The method's route as it is sent.</summary>
    public static string RouteOf(this IMethodSymbol method)
    {
        // The containing interface must have the routes attribute. With "account" as its argument,
        // the method GetProfile becomes "account.getProfile", unless its own attribute gives
        // another name for the second half.
        var handler = method.ContainingType.FindAttribute(Routes)!.ConstructorArguments[0].Value;
        var name = method.FindAttribute(Namespace + "RouteAttribute")?.ConstructorArguments[0].Value as string;
        return $"{handler}.{name ?? char.ToLowerInvariant(method.Name[0]) + method.Name.Substring(1)}";
    }

    /// <summary>The expression that creates the route with all settings from its attributes.</summary>
    public static string RouteCode(this IMethodSymbol method)
    {
        // The codes of the attribute follow the Ok code, so "A" and "B" give a list of three.
        // Without the attribute the setting is not written at all, and the route keeps its
        // default.
        var accepted = method.FindAttribute(Namespace + "RefusesByCodeAttribute") is { } byCode
            ? $", Accepted = [global::Game.Account.Routes.QuenzaCodes.Ok{string.Concat(byCode.ConstructorArguments[0].Values.Select(static code => ", " + TypeFacts.Quote((string?)code.Value)))}]"
            : "";
        // The answer is only certain to exist if ProblemOf returned null. The two delegates are
        // written only for answers with a Code property, as they would not compile for others.
        var code = method.AnswerOf()!.HasCode() ? ", ReadCode = static answer => answer.Code, WriteCode = static (answer, code) => answer.Code = code" : "";
        return $"new({TypeFacts.Quote(method.RouteOf())}) {{ Panics = {Has("Panics")}, TellsWhenCancelled = {Has("TellsWhenCancelled")}, IsOffQueue = {Has("OffQueue")}, Refreshes = {Has("Refreshes")}, ChangesNothing = {Has("ChangesNothing")}{accepted}{code} }}";

        string Has(string attribute) => method.FindAttribute($"{Namespace}{attribute}Attribute") != null ? "true" : "false";
    }

    /// <summary>The response message of the method; null if the method is not a valid route.</summary>
    public static ITypeSymbol? AnswerOf(this IMethodSymbol method) =>
        method.ReturnType is INamedTypeSymbol { Name: "Task", TypeArguments.Length: 1 } task && task.TypeArguments[0].IsMessage() ? task.TypeArguments[0] : null;

    /// <summary>
    /// AllInterfaces does not contain the type itself, so a parameter declared as IMessage is not
    /// accepted, only types that implement it.
    /// </summary>
    public static bool IsMessage(this ITypeSymbol type) => type.AllInterfaces.Any(static level => level.Is("Google.Protobuf.IMessage"));

    /// <summary>Whether the response has a field for the result code.</summary>
    private static bool HasCode(this ITypeSymbol answer) =>
        answer.GetMembers("Code").Any(static member => member is IPropertySymbol { Type.SpecialType: SpecialType.System_String });

    /// <summary>
    /// Returns the first reason why the method cannot be a route, worded to follow "is no route:",
    /// or null if it can.
    /// </summary>
    public static string? ProblemOf(this IMethodSymbol method)
    {
        if (method.IsGenericMethod || method.Parameters.Length > 1 || method.Parameters.Any(static parameter => parameter.RefKind != RefKind.None || !parameter.Type.IsMessage()))
            return "it takes one message, or nothing";

        // Catches a plain Task as well as a Task<int>, whose result is not a message.
        if (method.AnswerOf() is not { } answer)
            return "it returns the task of a message";

        // Refusing by code needs a string property Code in the answer, which RouteCode makes the
        // route read and write.
        return answer.HasCode() || method.FindAttribute(Namespace + "RefusesByCodeAttribute") == null ? null : $"{answer.Name} has no code to refuse by";
    }
}
