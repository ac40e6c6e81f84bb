using System.Reflection;

namespace Engine;

/// <summary>Names things in traces as the code does, also what the compiler has made of it.</summary>
internal static class TraceNames
{
    private const BindingFlags Hidden = BindingFlags.Instance | BindingFlags.NonPublic;

    // .NET promises neither of them. Without them awaits are in the trace all the same, but not who awaits.
    private static readonly FieldInfo? Continuation = typeof(Task).GetField("m_continuationObject", Hidden);
    private const string ActionOfContinuation = "m_action", StateMachine = "AsyncStateMachineBox`1";

    /// <param name="subject">A type, a delegate, or anything that names itself.</param>
    public static string Of(object subject) => subject switch
    {
        Type type => Of(type),
        Delegate { Target: Task method } => Of(method.GetType()),
        Delegate { Method: { DeclaringType: { } type } method } => Join(Of(type), Written(method.Name)),
        _ => subject.ToString() ?? "",
    };

    /// <summary>What goes on as soon as a task ends.</summary>
    public static object WaiterOf(Task task)
    {
        var waiter = Continuation?.GetValue(task);
        return waiter as Action ?? waiter?.GetType().GetField(ActionOfContinuation, Hidden)?.GetValue(waiter) ?? "Await";
    }

    private static string Of(Type type)
    {
        if (type.Name == StateMachine)
            return Of(type.GetGenericArguments()[^1]);

        var name = Written(type.Name);
        return type is { DeclaringType: { } outer } && type.Name[0] == '<' ? Join(Of(outer), name) : name;
    }

    /// <summary>The method in names such as &lt;Open&gt;d__12, of which there is none in &lt;&gt;c.</summary>
    private static string Written(string name) => name[0] == '<' ? name.TrimStart('<').Split('>')[0] : name.Split('`')[0];

    private static string Join(string outer, string name) => name.Length == 0 ? outer : $"{outer}.{name}";
}
