/*
 * Checks, for each type in Filler.Records, that SerializerExtension.Context writes the same bytes
 * as the library's standard resolver, and that it reads them back without loss.
 */
using MessagePack;
using MessagePack.Resolvers;

namespace Orvane.Protocol.Tests;

public class RecordTests
{
    public static TheoryData<Type> Records => new(Filler.Records);

    // The library's own formatters find out by reflection what ours have written down.
    [Theory]
    [MemberData(nameof(Records))]
    public void A_record_is_packed_by_its_keys(Type type)
    {
        var record = new Filler(seed: 1).Make(type);
        var packed = MessagePackSerializer.Serialize(type, record, StandardResolver.Options);

        Assert.Equal(packed, MessagePackSerializer.Serialize(type, record, SerializerExtension.Context));

        // Packing the copy again and comparing bytes shows a lost member without needing equality
        // on the records.
        var unpacked = MessagePackSerializer.Deserialize(type, packed, SerializerExtension.Context);
        Assert.Equal(packed, MessagePackSerializer.Serialize(type, unpacked, StandardResolver.Options));
    }
}
