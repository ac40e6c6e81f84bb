using Game.Platform.TypeIds;

namespace Game.Platform.Events;

/// <summary>An asset that wraps a single value, to which it converts implicitly.</summary>
public abstract partial class DataAssetWrapper<T> : DataAsset
{
    [Field] public T Data { get; private set; } = default!;

    public static implicit operator T(DataAssetWrapper<T> wrapper) => wrapper.Data;

    protected override void OnLoad() => (Data as ITypeIdMap)?.CreateMap();
}
