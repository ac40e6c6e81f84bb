/*
 * Serves as the specimen for the networking tests, with synced collections and properties, change
 * hooks and remote calls. The partial members are declared without bodies here, and each call has
 * a method with On before its name that runs where the call arrives. Those methods and the start
 * callbacks write lines to Heard, which the tests compare word for word, so changing a text or
 * adding a line breaks them.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Network.Tests.Objects;

/// <summary>A component that uses every feature of networked components.</summary>
public partial class Animal : NetworkBehaviour
{
    [Sync] private readonly SyncList<Bite> _bites = new();
    [Sync] private readonly SyncMap<RemoteCallKind, int> _marks = new();

    [Sync] public partial int Health { get; set; } = 100;
    [Sync] public partial string Title { get; private set; } = "";
    [Sync] public partial byte[]? Profile { get; set; }
    [Sync] public partial Vector2 Position { get; set; }

    public SyncList<Bite> Bites => _bites;
    public SyncMap<RemoteCallKind, int> Marks => _marks;
    public List<string> Heard { get; } = [];
    public bool FailsHooks { get; set; }

    protected internal override float SendInterval => 0;

    public void Rename(string title) => Title = title;

    // The warning names the method that called ServerOnly, which must be on the call stack for that.
    [MethodImpl(MethodImplOptions.NoInlining)]
    public void Heal(int amount)
    {
        // On a client this logs a warning and returns false, so Health stays as it was.
        if (!ServerOnly())
            return;

        Health += amount;
    }

    /// <summary>
    /// Opens the inherited switch to tests.
    /// </summary>
    public void HoldHooks(bool hold) => HoldsChangeHooks = hold;

    [ServerCall(Channel = 2)] public partial void CmdBite(int strength, string? word);
    [ClientCall] public partial void RpcReset(float scale);
    [TargetCall(Channel = 2)] public partial void TargetRpcTell(NetworkConnection? target, Bite[] bites);
    [ClientCall(Channel = 3)] public partial void RpcPointAt(SceneObject? other, Animal? component);

    protected internal override void OnStartServer() => Heard.Add("server");
    protected internal override void OnStartClient() => Heard.Add($"client {Health}");
    protected internal override void OnStartLocalPlayer() => Heard.Add("player");

    /// <summary>
    /// Health still has its old value when the line is written, so the assignment must come last.
    /// Throwing first leaves both Heard and Health untouched.
    /// </summary>
    private void OnHealthChanging(int health)
    {
        if (FailsHooks)
            throw new InvalidOperationException("The hook fails.");

        Heard.Add($"health {Health} to {health}");
        Health = health;
    }

    /// <summary>
    /// A null word is written as a dash, which keeps it apart from an empty one.
    /// </summary>
    private void OnCmdBite(int strength, string? word) => Heard.Add($"bite {strength} {word ?? "-"}");
    private void OnRpcReset(float scale) => Heard.Add($"reset {scale}");
    private void OnTargetRpcTell(Bite[] bites) => Heard.Add($"told {bites.Length}");
    private void OnRpcPointAt(SceneObject? other, Animal? component) => Heard.Add($"at {other.Exists()} {component.Exists()}");
}
