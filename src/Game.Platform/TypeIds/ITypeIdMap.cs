namespace Game.Platform.TypeIds;

/// <summary>Entries that can be found by their ids from <see cref="CreateMap"/> on, which the asset that holds them calls.</summary>
public interface ITypeIdMap
{
    void CreateMap();
}

/// <summary>Entries whose ids are of one type.</summary>
public interface ITypeIdMap<T> : ITypeIdMap;
