using System.Collections;
using System.Globalization;
using System.Reflection;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;

namespace Game.Match.Tests.Flow;

/// <summary>Asks objects of a match for everything that screens may ask them, without naming any of it.</summary>
internal sealed class Knowledge
{
    /// <summary>The share by which numbers may differ, as a client may be some ticks behind.</summary>
    private const double Tolerance = 0.08;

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

    /// <summary>Compares what a player's client and the server answer about the match and the player's animal.</summary>
    public Dictionary<string, string> FindDifferences(OpenMatch match, Visitor player)
    {
        var (here, there) = (Ask(player.Side, player.Own!), Ask(match.ServerSide, player.Own!));
        return here.Where(one => !IsSame(one.Value, there.GetValueOrDefault(one.Key, ""))).ToDictionary(static one => one.Key, one => $"{one.Value} instead of {there.GetValueOrDefault(one.Key)}");
    }

    /// <summary>Whether the property tells something about the match. Each client counts its own wrong predictions, and checks its own steps.</summary>
    private static bool IsQuestion(PropertyInfo property) =>
        property.Name is not (nameof(MovementController.CorrectionCount) or nameof(GameInputController.LastMoveValidated)) && IsOfMatch(property) && property.GetMethod is { IsPublic: true } && IsPlain(property.PropertyType);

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

    /// <summary>Asks for the match and for the player's animal, without the parts that only carry out its special.</summary>
    private Dictionary<string, string> Ask(MatchSide side, PlayerController player) => side.Run(() =>
    {
        var referee = GameCore.MatchReferee!;
        string?[] specials = [typeof(CharacterEnum).Namespace, typeof(ICancellableSkill).Namespace];
        var parts = side.Find(player).SceneObject.Components.Where(part => !specials.Contains(part.GetType().Namespace));
        return Of([referee, referee.TeamManager, .. referee.RulesCollection!.RulesList, .. parts]);
    });

    private static bool IsSame(string one, string other) =>
        one == other
        || (double.TryParse(one, CultureInfo.InvariantCulture, out var x) && double.TryParse(other, CultureInfo.InvariantCulture, out var y)
            && Math.Abs(x - y) <= Math.Max(0.1, Tolerance * Math.Abs(y)));

    private static string Write(object? value) => value switch
    {
        float number => number.ToString("0.00", CultureInfo.InvariantCulture),
        string text => text,
        IEnumerable list => string.Join(' ', list.Cast<object>()),
        _ => $"{value}",
    };
}
