using System.Buffers.Binary;

namespace NetCore;

/// <summary>Hears of what happens on the connection, one line at a time.</summary>
public delegate void DebugDelegate(string line);

/// <summary>Numbers as they stand in a frame: the most significant byte comes first.</summary>
public static class Extension
{
    public static byte[] IntToByteArray(int i)
    {
        var bytes = new byte[sizeof(int)];
        BinaryPrimitives.WriteInt32BigEndian(bytes, i);
        return bytes;
    }

    public static byte[] ShortToByteArray(short i)
    {
        var bytes = new byte[sizeof(short)];
        BinaryPrimitives.WriteInt16BigEndian(bytes, i);
        return bytes;
    }

    public static int ByteArrayToInt(byte[] src) => src.Length == sizeof(int) ? BinaryPrimitives.ReadInt32BigEndian(src) : 0;

    public static short ByteArrayToShort(byte[] src) => src.Length == sizeof(short) ? BinaryPrimitives.ReadInt16BigEndian(src) : (short)0;
}
