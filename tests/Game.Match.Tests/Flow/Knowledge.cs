using System.Collections;
using System.Globalization;
using System.Reflection;
using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Tests.Flow;

/// <summary>Asks objects of a match for everything that screens may ask them, without naming any of it.</summary>
internal sealed class Knowledge
{
    private readonly Dictionary<Type, (PropertyInfo[] Properties, MethodInfo[] Methods)> _questions = [];

    /// <returns>The answers of the present side of the match, by the names of the classes and their members.</returns>
    public Dictionary<string, string> Of(IEnumerable<object> sources)
    {
        var known = new Dictionary<string, string>();
        foreach (var source in sources)
        {
            var type = source.GetType();
            if (!_questions.TryGetValue(type, out var questions))
                _questions.Add(type, questions = ([.. type.GetProperties().Where(IsQuestion)], [.. type.GetMethods().Where(IsQuestion)]));

            foreach (var property in questions.Properties)
                known[$"{type.Name}.{property.Name}"] = Write(Ask(() => property.GetValue(source)));

            foreach (var method in questions.Methods)
            {
                foreach (var about in ArgumentsOf(method.GetParameters()[0].ParameterType))
                    known[$"{type.Name}.{method.Name} {about}"] = Write(Ask(() => method.Invoke(source, [about])));
            }
        }

        return known;
    }

    /// <summary>Whether the property tells something about the match. Each client counts its own wrong predictions.</summary>
    private static bool IsQuestion(PropertyInfo property) =>
        property.Name != nameof(MovementController.CorrectionCount) && IsOfMatch(property) && property.GetMethod is { IsPublic: true } && IsPlain(property.PropertyType);

    /// <summary>Whether the method answers for a slot of the inventory, a status value or a player.</summary>
    /// <remarks>Asking for the delay of a slot reserves a use, which would change the match.</remarks>
    private static bool IsQuestion(MethodInfo method) =>
        method.Name != nameof(GameInventoryController.GetSlotPossibleDelay) && IsOfMatch(method) && !method.IsSpecialName && IsPlain(method.ReturnType)
        && method.GetParameters() is [{ ParameterType: var about }]
        && (about == typeof(InventorySlotType) || about == typeof(StatusValue) || (about == typeof(uint) && method.Name.StartsWith("Get", StringComparison.Ordinal)));

    private static bool IsOfMatch(MemberInfo member) => member.DeclaringType!.Assembly == typeof(GameCore).Assembly;

    private static bool IsPlain(Type type) =>
        (Nullable.GetUnderlyingType(type) ?? type) is { IsPrimitive: true } or { IsEnum: true } || type == typeof(string)
        || (type.IsAssignableTo(typeof(IEnumerable)) && type.IsGenericType && type.GetGenericArguments().All(IsPlain));

    private static IEnumerable<object> ArgumentsOf(Type type) =>
        type == typeof(InventorySlotType) ? Enum.GetValues<InventorySlotType>().Where(static slot => slot > InventorySlotType.None).Cast<object>()
        : type == typeof(StatusValue) ? GameCore.Config.Find<StatusSystemConfig>()!.StatusValues
        : GameCore.TeamManager!.TeamIds.SelectMany(static team => GameCore.TeamManager.GetTeamObjects(team, strongOnly: false))
            .Where(static player => player.Exists()).Select(static player => (object)player.GetComponent<NetworkIdentity>()!.NetId);

    /// <summary>Returns the answer; null for a question that does not concern the animal, such as about a slot that it does not have.</summary>
    private static object? Ask(Func<object?> question)
    {
        try
        {
            return question();
        }
        catch (TargetInvocationException)
        {
            return null;
        }
    }

    private static string Write(object? value) => value switch
    {
        float number => number.ToString("0.00", CultureInfo.InvariantCulture),
        string text => text,
        IEnumerable list => string.Join(' ', list.Cast<object>()),
        _ => $"{value}",
    };
}
