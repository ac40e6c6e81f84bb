using Game.Match.Core;

namespace Game.Match.Health;

/// <summary>The buffs and debuffs of one player. The server decides, clients follow.</summary>
public sealed partial class StatusSystem : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    public void FixedUpdateLoop() => SendValues();

    protected override void AwakeCallback() => InitializeValues();
}
