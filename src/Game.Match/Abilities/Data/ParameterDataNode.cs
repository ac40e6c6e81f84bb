namespace Game.Match.Abilities;

/// <summary>A value that the graph's author chose.</summary>
public abstract partial class ParameterDataNode<T> : DataNode<T>
{
    [Field(Alias = "value")] public T? ParameterValue { get; set; }

    public override T? Value
    {
        get => ParameterValue;
        set { }
    }
}
