using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <remarks>With these calls the server's run reaches the clients.</remarks>
public sealed partial class AbilitySystem
{
    /// <summary>On clients, the server has ended a shot; see <see cref="RpcShouldExit"/>.</summary>
    public event Action<int>? OnShouldExit;

    /// <summary>The sound that the player's animal has for something.</summary>
    public SoundEvent GetSoundEvent(SoundType type)
    {
        var characters = GameCore.Config.Find<CharactersConfigObject>();
        var character = characters.Exists() && Controller is { Profile: { } profile } ? characters.GetCharacter(profile.CharacterId) : null;
        return character.Exists() ? character.GetSoundEvent(type) : default;
    }

    [ClientCall(Channel = 3)] public partial void RpcPlaySound(SoundType sound);

    /// <summary>The same for the player alone.</summary>
    [TargetCall(Channel = 3)] public partial void TargetRpcPlaySound(NetworkConnection connection, SoundType sound);

    /// <summary>Turns the player on all sides, and lets his own program move him as the server does.</summary>
    [ClientCall] public partial void RpcMoveOnClient(Vector3 destination, float travelTime, int tickMoved, Ease ease);

    /// <summary>Ends such a move where it was on the server.</summary>
    [ClientCall] public partial void RpcCancelMovement(Vector3 position);

    /// <summary>Ends one shot; whoever fires several at once must not lose the others.</summary>
    [ClientCall] public partial void RpcShouldExit(int shot);

    [ClientCall(Channel = 3)] public partial void RpcPrintLog(string message);

    [ClientCall(Channel = 2)] public partial void RpcChangeLayer(int layer);

    /// <summary>Moves the player smoothly on this side alone.</summary>
    internal void MoveTo(Vector3 destination, float seconds, Ease ease)
    {
        if (GetComponent<Rigidbody>() is { } body)
            body.TweenMove(destination, seconds).Ease(ease);
        else
            Transform.TweenMove(destination, seconds).Ease(ease);
    }

    internal void StopMoving()
    {
        if (GetComponent<Rigidbody>() is { } body)
            Tween.Kill(body);
        else
            Tween.Kill(Transform);
    }

    private void OnRpcPlaySound(SoundType sound)
    {
        if (sound != SoundType.None)
            GetSoundEvent(sound).Play(SceneObject);
    }

    private void OnTargetRpcPlaySound(SoundType sound) => OnRpcPlaySound(sound);

    private void OnRpcMoveOnClient(Vector3 destination, float travelTime, int tickMoved, Ease ease)
    {
        Transform.LookAt(destination);
        if (IsLocalPlayer && !IsServer)
            MoveTo(destination, Math.Max(0, travelTime - (Tick - tickMoved) / (float)GameConstants.TicksPerSecond), ease);
    }

    private void OnRpcCancelMovement(Vector3 position)
    {
        if (!IsLocalPlayer || IsServer)
            return;

        StopMoving();
        MoveTo(position, 0, Ease.Linear);
    }

    /// <summary>A host has ended the shot itself.</summary>
    private void OnRpcShouldExit(int shot)
    {
        if (!IsServer)
            OnShouldExit?.Invoke(shot);
    }

    private void OnRpcPrintLog(string message) => Log.Info(message);

    private void OnRpcChangeLayer(int layer) => SceneObject.Layer = layer;
}
