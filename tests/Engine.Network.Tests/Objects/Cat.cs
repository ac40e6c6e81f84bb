namespace Engine.Network.Tests.Objects;

/// <summary>Tells only those who see it how it is.</summary>
public partial class Cat : NetworkBehaviour
{
    [Sync] public partial int Lives { get; set; } = 9;
    [Sync] public partial int Mice { get; set; }

    public List<int> Heard { get; } = [];

    protected internal override float SendInterval => 0;

    protected internal override bool IsPrivate => true;

    private void OnLivesChanging(int lives) => Heard.Add(lives);
}
